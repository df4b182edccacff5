import { inCents } from '@/common/money'

const numerals = '零壹贰叁肆伍陆柒捌玖'
const units = ['分', '角', '元', '拾', '佰', '仟', '万', '拾', '佰', '仟', '亿', '拾', '佰', '仟']

/** An amount in the formal numerals for cheques and invoices. */
export function capitalFormat(amount: unknown): string {
  const value = Number(amount)
  if (!Number.isFinite(value)) return '零'
  if (value < 0) return `负${capitalFormat(-value)}`
  if (value >= 1e12) return inCents(value)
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
