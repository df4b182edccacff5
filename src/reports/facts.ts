import { dayOf } from '@/common/dates'
import { documents } from '@/common/documents'
import { inCents } from '@/common/money'
import type { TextLike } from '@/common/text'
import type { Fact } from '@/components/Facts.vue'
import type { Field } from '@/components/form/rows'
import type { ReportedGoods } from '@/records/reports'

export const money = <R>(label: string, field: Field<R>): Fact<R> => ({ label, field, kind: 'price' })
/** Amounts in a strong colour: the main amount of a report, and debts. */
export const amount = <R>(label: string, field: Field<R>): Fact<R> => ({ ...money(label, field), accent: 'amount' })
export const owed = <R>(label: string, field: Field<R>): Fact<R> => ({ ...money(label, field), accent: 'owed' })
/** With two decimals, so that quantities line up with amounts. */
export const quantity = <R>(label: string, field: Field<R>): Fact<R> => ({
  label,
  field,
  shows: (row) => inCents(row[field]),
})
/** Without needless decimals. Empty for 0. */
export const count = <R>(label: string, field: Field<R>): Fact<R> => ({
  label,
  field,
  kind: 'qty',
  shows: (row) => (Number(row[field]) ? String(row[field]) : ''),
})

const short = (text = '') => (text.length > 10 ? `${text.slice(0, 10)}...` : text)
export const goodsFacts: Fact<ReportedGoods>[] = [
  { label: '名称', field: 'itemname' },
  { label: '编码', field: 'itemcode' },
  { label: '型号', field: 'attribute2', shows: ({ attribute2 }) => short(attribute2) },
  { label: '规格', field: 'attribute1' },
  { label: '产地', field: 'attribute3' },
]

/** A day, or a moment, and a name. */
export const dayAnd = (docdate?: TextLike, who?: string) => momentAnd(dayOf(docdate), who)
export const momentAnd = (docdate = '', who = '') => `${docdate}  ${who || '--'}`

/** The kind of document of a row. */
export const documentKind = ({ functioncode = '' }: { functioncode?: string }) => documents[functioncode]
