import { type BillDocument, defineDocument } from '@/bills/documents/document'
import type { State } from '@/lists/states'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { staysRefusal } from '../line/move'

/** The requests for moves of all kinds. */
export const moveOperations: BillDocument['operations'] = {
  load: 'movewaremDetail',
  list: 'movewaremPage',
  save: 'movewaremSave',
  update: 'movewaremUpdate',
}
/** The states of a move. */
export const moveStates: readonly State[] = [
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
  { name: '发货完成', value: 2 },
  { name: '移入审核', value: 3 },
  { name: '作废', value: -1 },
  { name: '入库拒绝', value: -2 },
]

/** A line for the backend, with `qty` in the chosen unit. Without a target, the goods stay in their warehouse. */
export const toMove = (line: Line): Line => ({
  ...line,
  tolocation: line.tolocation || line.location,
  tolocationcode: line.tolocationcode || line.locationcode,
  tolocationcounty: line.tolocationcounty || line.locationcounty,
  qty: line.unittotalqty,
})

const page = 'pages/capacity/moveInventory/moveInventory'
/** Tells the user that the goods have to be received: until then, neither warehouse has them. */
export const movedOut = '审核成功！商品在“移库入库”中待收货'
const named = ({ pmovestockcode, remarks }: Bill): Bill => ({ pmovestockcode, remarks })
const back = {
  name: '反审核',
  way: 'back',
  right: 'sys:4802',
  to: 0,
  operation: 'movewaremOutuncheck',
  sends: named,
} as const

/** Moves goods to another warehouse or bin, where they have to be received. */
export const stockMove = defineDocument({
  kind: 'movewarem',
  code: 'P0608',
  number: 'pmovestockcode',
  lines: 'movewareds',
  operations: moveOperations,
  pages: {
    draft: page,
    other: page,
    list: 'pages/capacity/moveInventory/list/list',
    goods: 'pages/capacity/moveInventory/goodsList/goodsList',
  },
  rights: { create: 'sys:3088', list: 'sys:4790', add: 'sys:4796', scan: 'sys:4796', draft: 'sys:4799' },
  states: moveStates,
  steps: [
    {
      ...{ name: '审核', right: 'sys:4802', from: 0, to: 1, operation: 'movewaremOutcheck', sends: named },
      done: movedOut,
    },
    // The backend decides whether this is still possible. It never is for received goods.
    ...[1, 2, -2].map((from) => ({ ...back, from })),
    { ...back, from: 3, refusal: () => '商品已入库，请先在“移库入库”中反审核' },
  ],
  asks: () => ({ movetype: 2, conditionCode: 'CP060801' }),
  missing: (_bill, lines) => lines.map(staysRefusal).find(Boolean) ?? '',
  toSave: ({ pmovestockcode, remarks, ...bill }, lines) => ({
    ...(pmovestockcode && { pmovestockcode }),
    movetype: 2,
    remarks,
    fromlocation: bill.fromlocation ?? '',
    fromlocationcode: bill.fromlocationcode ?? '',
    tolocation: bill.tolocation ?? '',
    tolocationcode: bill.tolocationcode ?? '',
    movewareds: lines.map(toMove),
  }),
})
