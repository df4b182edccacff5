import { worker } from '@/api/host'
import { type BillDocument, defineDocument } from '@/bills/documents/document'
import { numbered } from '@/bills/line/line'
import type { State } from '@/lists/states'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import type { RoutePath } from '@/routes'
import { moveOperations, moveStates } from '../documents/move'
import { someGoods } from '../documents/stored'
import { voidQuestion } from './list'

const shopOf = ({ comno }: Bill) => ({ shopCode: comno })
const asked = (movetype: 0 | 1, conditionCode: string) => ({
  ...{ iscloud: 1, movetype, conditionCode },
  comno: worker().comno,
})
const named = ({ pmovestockcode, comno }: Bill) => ({ pmovestockcode, shopCode: comno })

/** The bill for the backend. A new one needs more fields, such as its author. */
function toSave({ customecomnoname, ...bill }: Bill, movewareds: Line[], movetype: 0 | 1): Bill {
  if (bill.pmovestockcode) return { ...bill, movewareds }
  const { username } = worker()
  return {
    ...{ pmovestockcode: '', docdate: '', iscloud: 1, movetype, remarks: bill.remarks ?? '', movewareds },
    ...{ customecomno: bill.customecomno, customercid: bill.customercid },
    ...{ customercode: bill.customercode, customername: bill.customername, shopCode: bill.customecomno },
    ...{ fromlocation: bill.fromlocation ?? '', fromlocationcode: bill.fromlocationcode ?? '' },
    ...{ tolocation: bill.tolocation ?? '', tolocationcode: bill.tolocationcode ?? '' },
    ...{ operatorname: username, outapprovername: username, outapprovercode: '', outapprovaldate: '' },
  }
}

const whatMisses = (bill: Bill, lines: Line[]) => (bill.customername ? someGoods(bill, lines) : '请选择客户！')

type Own = 'pages' | 'steps'
const cloudMove = (definition: Pick<BillDocument, Own> & Partial<BillDocument>) =>
  defineDocument({
    kind: 'movewarem',
    code: 'P060804',
    number: 'pmovestockcode',
    lines: 'movewareds',
    party: { code: 'customercode', name: 'customername' },
    operations: moveOperations,
    names: shopOf,
    rights: {},
    missing: whatMisses,
    makesTasks: true,
    ...definition,
  })

const pagesIn = (folder: 'wmsbuhuo' | 'wmshuiku'): BillDocument['pages'] => {
  const editor: RoutePath = folder === 'wmsbuhuo' ? 'pages/wmsbuhuo/wmsbuhuo' : 'pages/wmshuiku/wmshuiku'
  return { draft: editor, other: editor, list: `pages/${folder}/list`, goods: `pages/${folder}/goods` }
}

/** Sends goods to the cloud warehouse of a customer. */
export const replenishment = cloudMove({
  pages: pagesIn('wmsbuhuo'),
  asks: () => asked(0, 'CP060804'),
  states: moveStates,
  steps: [
    { name: '审核', from: 0, to: 1, operation: 'movewaremOutcheck', sends: named },
    { name: '反审核', from: 1, to: 0, operation: 'movewaremOutuncheck', sends: named },
  ],
  toSave: (bill, lines) => toSave(bill, numbered(lines), 0),
})

const returnStates: readonly State[] = moveStates.map((state) =>
  state.value === 1 ? { ...state, name: '移出审核' } : state,
)
/** Calls goods back from the cloud warehouse, which checks the bill and sends them. */
export const cloudReturn = cloudMove({
  pages: pagesIn('wmshuiku'),
  asks: () => asked(1, 'CP060806'),
  states: returnStates,
  steps: [
    {
      name: '作废',
      from: 0,
      to: -1,
      confirms: voidQuestion('pmovestockcode'),
      operation: 'movewaremDelete',
      sends: named,
    },
  ],
  missing(bill, lines) {
    const lost = lines.filter(({ tolocation }) => !tolocation).map(({ itemname }) => itemname)
    const isLost = bill.customername && lost.length
    return isLost ? `配件【${lost.join(',')}】，请选择目标仓库！` : whatMisses(bill, lines)
  },
  toSave(bill, lines) {
    const calledBack = (line: Line): Line => ({
      ...line,
      fromlocation: bill.fromlocation || line.fromlocation,
      fromlocationcode: bill.fromlocationcode || line.fromlocationcode,
    })
    return toSave(bill, numbered(lines).map(calledBack), 1)
  },
})
