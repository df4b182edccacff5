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
  /** Why it wasn't found. */
  message?: string
}
/** Further fields of the reply: the names of the car, from the brand on, or all cars with the number. */
interface AroundIt {
  title: string[]
  brandCode: string
  selectData: Configuration[]
}

/** The code when several cars have the number. The page of the car lets the user choose. */
export const severalFit = 4005

const ask = (vin: string, unmasked: boolean) =>
  askCatalogue<CarFound | null, AroundIt>('mdqt/llq/vins/cars/vin', { vin }, unmasked)
/** The last reply, for the page of the car, which needs it next. */
let known: { vin: string; reply: Awaited<ReturnType<typeof ask>> } | undefined

/** Reads the data of a vehicle number from the catalogue. */
export async function decode(vin: string, unmasked = false) {
  const reply = known?.vin === vin ? known.reply : await ask(vin, unmasked)
  known = undefined
  return reply
}

/**
 * Finds a vehicle number in the catalogue. Gives the number as the catalogue writes it, and the text for the earlier
 * searches. Undefined when it isn't found, after a message to the user, or when `isWanted` is false by then.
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

/** Finds the car with this number in the catalogue. It doesn't become the current car. */
export async function nameCar(vin: string): Promise<Car | undefined> {
  const reply = await decode(vin)
  if (!reply) return undefined
  const { code, data, title } = reply
  if (code !== 1 || !data) return refuse(reply)
  const { modelName = '', name = modelName, year = '' } = data
  const [brand = '', series = ''] = title ?? []
  return { ...noVehicle, vin, brand, series, modelName: name, year }
}
