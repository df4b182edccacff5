import { dialog } from '@/runtime/feedback'
import { askCatalogue } from './catalogue'

interface CarFound {
  vin?: string
  /** Why not. */
  message?: string
}
/** What the catalogue tells of a number beside the car itself: its names, the brand first, or the cars that it fits. */
interface AroundIt {
  title: string[]
  selectData: object[]
}

/** Several cars have this number, which the car's own page sorts out. */
export const severalFit = 4005

/**
 * Looks a number up in the catalogue. Gives the number as the catalogue writes it, and how it is kept for the next time;
 * nothing when it isn't known, and the user has been told.
 */
export async function lookUp(text: string) {
  const reply = await askCatalogue<CarFound | null, AroundIt>('mdqt/llq/vins/cars/vin', { vin: text })
  if (!reply) return undefined
  const { code, data, title = [], selectData = [], msg } = reply
  if (code === 1) {
    const vin = data?.vin || text
    return { vin, kept: `${vin}-${title[0] ?? ''}` }
  }
  if (code === severalFit && selectData.length) return { vin: text, kept: text }
  dialog({ title: '提示', message: data?.message || msg || '该车架号无EPC数据，请重新输入' })
  return undefined
}
/** The number in a text that was kept. */
export const vinIn = (kept: string) => kept.split('-')[0]!
