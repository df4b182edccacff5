import { $config } from '@/common/config'
import { $T } from '@/common/tool'
import { type StoredName, storage } from '@/runtime/storage'

/**
 * A goods line of any bill, as the backend keeps it. Prices stand twice: `price`, `incost` and `costprice` for one
 * base unit, `nowprice`, `nowincostamount2` and `nowcostprice` for the unit that was chosen, which holds `mateqty`
 * base units. Quantities likewise: `unittotalqty` in the chosen unit, `qty` in base units.
 */
export type Line = Record<string, any>

/** What the shop, the role and the user's own settings say about entering bills. */
export function billSettings() {
  const shop = texts('systemList')
  const role = texts('userOtherRoleDTO')
  const user = texts('userSystemList')
  return {
    shop,
    role,
    user,
    seesCost: $config.costLimits(),
    /** Sales below zero are a correction that some shops allow. */
    positiveOnly: (shop.negativeOutQty || '1') === '1',
  }
}
export type BillSettings = ReturnType<typeof billSettings>

/** Switches come as texts or as numbers, where a 0 says something too. */
const texts = (key: StoredName): Record<string, string> =>
  Object.fromEntries(Object.entries(storage.get(key) ?? {}).map(([name, value]) => [name, String(value ?? '')]))

/** A figure that was typed, stored as text or left empty; never NaN. */
export function num(value: unknown) {
  const figure = Number(value)
  return Number.isFinite(figure) ? figure : 0
}
/** Figures add up without the tail that binary fractions leave. */
export const tidy = (value: number) => num(Number(value.toFixed(8)))
export const sum = (lines: Line[], of: (line: Line) => number) =>
  tidy(lines.reduce((total, line) => total + of(line), 0))
export const money = (value: unknown) => $T.priceFormat(num(value))

/** Base units in the chosen unit. */
export const mateOf = (line: Line) => num(line.mateqty) || 1
/** What is left to pay of 1. */
export const rest = (line: Line) => 1 - num(line.discountrate) / 100

/** A row of the form in which a line is edited. */
export interface FieldRow {
  label: string
  field: string
  kind: 'stepper' | 'input' | 'figure' | 'text' | 'unit' | 'warehouse' | 'bin'
  placeholder?: string
  suffix?: string
  /** Only for those who may see what goods cost. */
  costOnly?: boolean
}

/** How the lines of one kind of bill are counted, edited and checked. */
export interface LineKind {
  /** The price that cards show, and above the form, unless that one is another. */
  priceField: string
  formPriceField?: string
  rows: FieldRow[]
  /** The smallest quantity that the minus button reaches. */
  lowest: (settings: BillSettings) => number
  /** Readies a line of the bill for the form. */
  opened?: (line: Line) => void
  /** What a change of a field means for the others. */
  changed: (line: Line, field: string, settings: BillSettings) => void
  /** What is wrong with a value while it is typed. */
  warning?: (line: Line, field: string, settings: BillSettings) => string
  /** Why the line can't be taken as it is; empty when it can. */
  refusal: (line: Line, settings: BillSettings) => string
}

export interface Detail {
  label: string
  field: string
  kind?: 'price'
  costOnly?: boolean
}

/** Facts about the goods that cards show when opened. */
export const goodsDetails: Detail[] = [
  { label: '唯一码', field: 'itemcode' },
  { label: '规格', field: 'attribute1' },
  { label: '品牌', field: 'attribute4' },
  { label: '分类', field: 'attribute5' },
  { label: '仓库', field: 'location' },
  { label: '仓位', field: 'bin' },
]
export const priceDetails: Detail[] = [
  { label: '批发价', field: 'tradeprice', kind: 'price' },
  { label: '成本价', field: 'costprice', kind: 'price', costOnly: true },
]

/** Another warehouse has other bins. */
export function setWarehouse(line: Line, place: { location: string; locationcode: string }) {
  if (place.locationcode !== line.locationcode) Object.assign(line, { bin: '', locationcounty: '' })
  Object.assign(line, { location: place.location, locationcode: place.locationcode })
}

/** The line's quantity grows by another's, whatever unit that one was picked in. */
export function addQuantity(line: Line, other: Line): Line {
  const qty = tidy(num(line.qty) + num(other.qty))
  return { ...line, qty, unittotalqty: tidy(qty / mateOf(line)) }
}

/** Numbers the lines as they stand. */
export const numbered = (lines: Line[]): Line[] =>
  lines.map((line, place) => ({ ...line, indexid: place + 1, orderid: place + 1 }))

/** A stored line as the pages work with it. */
export const readLine = (line: Line): Line => ({
  ...line,
  qty: num(line.qty),
  incost: money(line.incost),
  price: money(line.price),
})
