import type { LineWords } from './LinesPage.vue'

const otherLines = {
  head: '费用明细',
  rows: [
    { label: '单据号码', field: 'billno' },
    { label: '用途', field: 'purpose' },
    { label: '备注', field: 'payoutremarks', kind: 'note' },
  ],
} satisfies Partial<LineWords>

export const incomeLines: LineWords = {
  ...otherLines,
  title: '填写收入信息',
  charge: ['费用名称', 13, 'pages/capacity/otherIncome/addIncome/add/add'],
  amount: '收入金额',
}
export const expenseLines: LineWords = {
  ...otherLines,
  title: '填写支出信息',
  charge: ['费用名称', 14, 'pages/capacity/otheRexpend/addIncome/add/add'],
  amount: '支出金额',
}
export const claimLines: LineWords = {
  title: '填写报销信息',
  head: '报销明细',
  charge: ['报销类型', 14, 'pages/capacity/apply/addIncome/add/add'],
  amount: '金额',
  rows: [{ label: '备注', field: 'payoutremarks', kind: 'note' }],
  blank: { accessory: [] },
  namesPurpose: true,
}
