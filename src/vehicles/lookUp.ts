import type { Car } from '@/records/cars'
import { dialog } from '@/runtime/feedback'
import { noVehicle } from '@/store'
import { askCatalogue } from './catalogue'
import { type Configuration, modelOf } from './configurations'

interface CarFound {
  vin?: string
  modelName?: string
  name?: string
  year?: string
  mcid: string
  brandCode: string
  imgLogo?: string
  mainData?: Record<string, string>
  /** Why not. */
  message?: string
}
/** What the catalogue tells of a number beside the car itself: its names, the brand first, or the cars that it fits. */
interface AroundIt {
  title: string[]
  brandCode: string
  selectData: Configuration[]
}

/** Several cars have this number, which the car's own page sorts out. */
export const severalFit = 4005

const ask = (vin: string, unmasked: boolean) =>
  askCatalogue<CarFound | null, AroundIt>('mdqt/llq/vins/cars/vin', { vin }, unmasked)
/** What was just looked up, until the car's own page has taken it. */
let known: { vin: string; reply: Awaited<ReturnType<typeof ask>> } | undefined

/** What the catalogue says of a number. */
export async function decode(vin: string, unmasked = false) {
  const reply = known?.vin === vin ? known.reply : await ask(vin, unmasked)
  known = undefined
  return reply
}

/**
 * Looks a number up in the catalogue. Gives the number as the catalogue writes it, and how it is kept for the next time;
 * nothing when it isn't known, and the user has been told, if it is still wanted.
 */
export async function lookUp(text: string, isWanted = () => true) {
  const reply = await decode(text)
  if (!reply || !isWanted()) return undefined
  const { code, data, title, selectData } = reply
  const isOne = code === 1
  const [firstOfSeveral] = (code === severalFit && selectData) || []
  if (isOne || firstOfSeveral) {
    const vin = (isOne && data?.vin) || text
    known = { vin, reply }
    const name = firstOfSeveral ? modelOf(firstOfSeveral) : title?.[0]
    return { vin, kept: `${vin}-${name ?? ''}` }
  }
  return refuse(reply)
}
const refuse = ({ data, msg }: { data?: CarFound | null; msg?: string }) =>
  void dialog({ title: '提示', message: data?.message || msg || '该车架号无EPC数据，请重新输入' })

/** What the catalogue calls the car with this number. The current car stays what it is. */
export async function nameCar(vin: string): Promise<Car | undefined> {
  const reply = await decode(vin)
  if (!reply) return undefined
  const { code, data, title } = reply
  if (code !== 1 || !data) return refuse(reply)
  const { modelName = '', name = modelName, year = '' } = data
  const [brand = '', series = ''] = title ?? []
  return { ...noVehicle, vin, brand, series, modelName: name, year }
}
