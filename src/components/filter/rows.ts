import { $u } from '@/api'
import { everyRow } from '@/api/everyRow'
import type { Warehouse } from '@/records/stock'
import { useStore } from '@/store'
import { entriesOf } from '../dictionary'

/** The conditions of a filter, as rows of a form: typed, picked, switched, or chosen from a few options. */

interface FilterOption {
  name: string
  value: string | number
  /** A figure that belongs to the option. */
  num?: string | number | null
}

interface OptionSet {
  options: FilterOption[]
  initialValue?: unknown
  [key: string]: unknown
}

export interface FilterRow {
  /** The parameter that it fills. */
  field: string
  name: string
  fieldType?: string
  /** What was typed or picked, as it shows; two dates with a "/" between them; a switch; the options of a choice. */
  fieldValue?: string | number | boolean | OptionSet | null
  /** Which option is chosen, by its place. */
  initialvalue?: number | string | null
  /** Code of the shop that shows, or of several. */
  comno?: string
  /** What is asked for when a picked text shows. */
  code?: string
  picker?: Picker
  /** The parameters of a row with two dates, if they don't travel as one. */
  keys?: DateKeys
  placeholder?: string
  scans?: boolean
  /** Shows what can't be changed. */
  disabled?: boolean
  /** Takes part without being shown. */
  hidden?: boolean
  /** What is chosen outlives starting anew. */
  stays?: true
}

/** Fresh rows, at the opening or to start anew: nothing when they could not be had. */
export type RowSource = (code: string, isReset?: boolean) => FilterRow[] | undefined | Promise<FilterRow[] | undefined>

export type DateKeys = readonly [start: string, end: string]
export const dateKeys = (name: string): DateKeys => [`${name}startTime`, `${name}endTime`]

interface Entry {
  name: string
  comno?: string
}

/** How a row is picked: from a list, with one of the sheets, or in the page's own way. */
export type Picker =
  | { list: () => Promise<Entry[] | undefined> }
  | { wheels: 2 | 3 }
  | 'moment'
  | 'range'
  | 'days'
  | 'month'
  | 'shops'
  /** Starting anew takes the ticks as well. */
  | 'shopsAnew'
  | ((row: FilterRow) => void)

const dictionary = (id: number): Picker => ({
  list: async () => (await entriesOf(id))?.map(({ name }) => ({ name })),
})
const places = (read: () => Promise<Pick<Warehouse, 'location'>[] | undefined>): Picker => ({
  list: async () => (await read())?.map(({ location }) => ({ name: location })),
})

export const shop: Picker = { list: async () => useStore().ShopList.map(({ name, comno }) => ({ name, comno })) }
export const payment = dictionary(1)
export const department = dictionary(8)
export const warehouse = places(() => everyRow('locationList', { status: 0 }))
export const anyWarehouse = places(async () => {
  const reply = await $u.run('findWarehouseQueryList')
  return reply && (reply.data ?? [])
})

export const isChoice = (value: FilterRow['fieldValue']): value is OptionSet =>
  typeof value === 'object' && Array.isArray(value?.options)

export type Choices = readonly (readonly [name: string, value: string | number])[]
/** The fields of a choice that isn't made yet, or starts with one of its options. An empty value stands for all. */
export const choice = (options: Choices, chosen?: number) => ({
  fieldValue: { options: options.map(([name, value]) => ({ name, value })) },
  initialvalue: chosen,
})

export function chosenOption({ fieldValue, initialvalue }: FilterRow) {
  if (!isChoice(fieldValue) || initialvalue === '' || initialvalue === null) return undefined
  return fieldValue.options[Number(initialvalue)]
}

/** The shop that the user works in. */
export function currentShop() {
  const { comno = '', comnoName = '' } = useStore().UserInfo
  return { fieldValue: String(comnoName), comno: String(comno) }
}
