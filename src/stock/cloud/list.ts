import { inShop } from '@/api'
import type { BillDocument, BillStep } from '@/bills/documents/document'
import { readBill } from '@/bills/useDocument'
import type { Fact } from '@/components/Facts.vue'
import type { CardListConfig } from '@/lists/CardList.vue'
import { type State, stateOf } from '@/lists/states'
import { isIn } from '@/lists/steps'
import type { Bill, BillField } from '@/records/bills'
import { openPage, usePage } from '@/runtime/pages'

export const voidQuestion = (number: BillField) => (bill: Bill) => `作废后无法恢复，确定作废[${bill[number]}]吗？`

type Own = 'title' | 'facts'
type CloudList = Pick<CardListConfig<Bill>, Own> &
  Partial<Omit<CardListConfig<Bill>, Own>> & {
    tabs: readonly State[]
    /** The steps that are taken in the list. */
    acts: readonly Omit<BillStep, 'to'>[]
  }

/** Who has written a bill, and who has checked it. Drafts have the name of an approver since their first save. */
export const written = (approver: BillField = 'outapprovername'): Fact<Bill>[] => [
  { label: '单据时间', field: 'docdate' },
  { label: '开单人', field: 'operatorname' },
  { label: '审核人', field: approver, fits: (bill) => !isIn<Bill>('approval', 0, -1)(bill) },
]

/** The config of a list of the cloud warehouse. Steps that aren't in `acts` open the bill, where they are taken. */
export function cloudList(definition: BillDocument, { acts, ...config }: CloudList): CardListConfig<Bill> {
  const { number, operations, kind, steps, pages } = definition
  const open = (e: Bill) => openPage(pages.draft, { e })
  const there = steps.filter(({ name, operation }) => operation && !acts.some((act) => act.name === name))
  return {
    placeholder: '单号',
    operation: operations.list,
    searchKey: 'keyword',
    tabKey: 'approval',
    drops: { tab: ['search', 'filter'] },
    more: 'total',
    opensWith: { tab: Number(usePage<{ query: { typeIndex?: number } }>().text('typeIndex')) },
    kind,
    keyField: number,
    // The first tab has the bills of all states.
    params: ({ tab }) => ({ ...definition.asks?.(), ...(tab === 0 && { approval: undefined }) }),
    life: { read: (bill) => readBill(definition, bill), state: 'approval' },
    head: ({ customername }) => customername,
    chip: ({ approval }) => stateOf(approval, definition.states),
    open,
    ...config,
    steps: [
      ...acts.map((act) => ({ ...act, fits: isIn<Bill>('approval', act.from) })),
      ...there.map(({ name, fits, way }) => ({ name, fits, way, next: open })),
    ],
  }
}

/** Voids a draft. Only the list has this step. */
export const voidStep = ({ number }: BillDocument, operation: BillStep['operation']) =>
  ({
    name: '作废',
    way: 'end',
    from: 0,
    confirms: voidQuestion(number),
    operation,
    sends: ({ [number]: code, comno }: Bill) => ({ [number]: code, ...inShop(comno) }),
  }) as const
