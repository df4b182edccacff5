import { storage } from '@/runtime/storage'

/** Amounts as texts. Whatever comes in, a number goes out. */

const moneyKinds = ['price', 'shopprice', 'marketprice']
/** Money, a count ("qty" and every other text), or the number of decimals itself. */
type AmountKind = 'price' | 'shopprice' | 'marketprice' | 'qty' | (string & {}) | number

let read: string | undefined = ''
let shopDecimals = 2
/** With how many decimals the shop shows prices. Asked thousands of times on a long bill: parsed once for each stored text. */
export function priceDecimals() {
  const text = storage.raw('systemList')
  if (text !== read) {
    read = text
    const setting = storage.get('systemList')?.SysPriceDecimalPlaces
    shopDecimals = setting ? Math.min(Math.max(Math.trunc(Number(setting)) || 0, 0), 4) : 2
  }
  return shopDecimals
}

/** A figure that was typed, stored as text or left empty; never NaN. */
export function num(value: unknown) {
  const figure = Number(value)
  return Number.isFinite(figure) ? figure : 0
}

function write(value: unknown, kind: AmountKind, floor: boolean, decimals: () => number) {
  const amount = num(value)
  if (kind === 'shopprice' && amount <= 0) return '即将开售'
  const places = typeof kind === 'number' ? kind : moneyKinds.includes(kind) ? decimals() : 0
  // Half a cent rounds up, also where its binary fraction lies a hair below.
  const scaled = Number((amount * 10 ** places).toPrecision(14))
  const whole = floor ? Math.floor(scaled) : Math.round(scaled)
  return (whole / 10 ** places || 0).toFixed(places)
}

/** The shop decides how many decimals money has; counts have none. */
export const priceFormat = (value: unknown = 0, kind: AmountKind = 'price', floor = false) =>
  write(value, kind, floor, priceDecimals)
export const priceFormat2 = (value: unknown = 0, kind: AmountKind = 'price', floor = false) =>
  write(value, kind, floor, () => 2)
/** With its sign, behind a minus. */
export const signed = (amount: string | number) => String(amount).replace(/^-?/, '$&¥')
export const yuan = (value: unknown) => signed(priceFormat(value))
/** The class that colours what there is more or less of than before. */
export const gainLook = (more: unknown) => (num(more) > 0 ? 'gain' : num(more) < 0 ? 'loss' : undefined)
/** A number, cut and not rounded: 1.15 stays 1.15, though its binary neighbour lies below. */
export const priceFormat3 = (value: unknown, digits = 2) => Number(write(value, digits, true, () => digits))

const numerals = '零壹贰叁肆伍陆柒捌玖'
const units = ['分', '角', '元', '拾', '佰', '仟', '万', '拾', '佰', '仟', '亿', '拾', '佰', '仟']

/** An amount in the numerals that can't be altered on paper. */
export function capitalFormat(amount: unknown): string {
  const value = Number(amount)
  if (!Number.isFinite(value)) return '零'
  if (value < 0) return `负${capitalFormat(-value)}`
  if (value >= 1e12) return priceFormat2(value)
  const [whole = '0', fraction = ''] = (value < 0.01 ? '0' : String(value)).split('.')
  const digits = whole + `${fraction}00`.slice(0, 2)
  const text = [...digits].map((digit, place) => numerals[Number(digit)]! + units[digits.length - 1 - place]).join('')
  return text
    .replace(/零角零分$/, '整')
    .replace(/零[仟佰拾]/g, '零')
    .replace(/零{2,}/g, '零')
    .replace(/零([亿万])/g, '$1')
    .replace(/零+元/, '元')
    .replace(/亿零{0,3}万/, '亿')
    .replace(/^元/, '零元')
}
