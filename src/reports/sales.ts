import type { Listing } from '@/api/everyRow'
import { seesCosts } from '@/common/role'
import type { Fact } from '@/components/Facts.vue'
import type { Mode } from '@/lists/ModeList.vue'
import type { TradeBill, TradeLine, TradeSum, TradeTotals } from '@/records/reports'
import { billLines } from './billLines'
import { reportDays } from './days'
import { amount, dayAnd, documentKind, goodsFacts, money, owed, quantity } from './facts'
import { ownShops, salesScope } from './scope'

const shared = {
  more: 'total',
  period: reportDays,
  filterPage: 'pages/report/screen',
  drops: { segment: [], days: [] },
  sumsTitle: '整体数据',
} as const
/** The backend's codes of the filter rows. */
const forLines = 'CP040102'
const forBills = 'CP040107'

const margin: Fact<TradeTotals>[] = [
  { label: '毛利率', field: 'profit' },
  money('毛利', 'grossMargin'),
  money('成本金额', 'costPrice'),
]
const sums: Fact<TradeTotals>[] = [
  amount('销售金额(元)', 'salesAmount'),
  quantity('数量', 'singular'),
  ...margin,
  owed('欠款余额(元)', 'balanceamount'),
]
const ofLines = { totals: 'statementAppDetailCollect', params: () => ({ ...salesScope(), isApp: 1 }), sums } as const
const ofBills = { totals: 'statementAppCollect', params: salesScope, sums } as const

const lines: Mode<TradeLine> = {
  ...shared,
  ...ofLines,
  title: '销售明细',
  operation: 'statementAppSaledetail',
  filterQuery: { code: forLines, without: ['balanceamount'] },
  head: ({ poutcode }) => poutcode,
  under: ({ docdate, customername }) => dayAnd(docdate, customername),
  chip: documentKind,
  facts: goodsFacts,
  figures: [
    quantity('数量', 'qty'),
    money('开单价', 'price'),
    money('销售价', 'price'),
    amount('销售额', 'outpriceamount'),
    money('成本单价', 'costprice'),
    money('成本金额', 'costpriceAll'),
    money('毛利', 'grossMargin'),
  ],
}

const bills: Mode<TradeBill> = {
  ...shared,
  ...ofBills,
  title: '按单据',
  operation: 'statementAppPoutcodeCollect',
  filterQuery: { code: forBills },
  sums: [
    amount('应收金额', 'totalpriceamount'),
    quantity('数量', 'singular'),
    money('优惠', 'discountamount'),
    money('实收金额', 'receivableamount'),
    ...margin,
    { ...owed('欠款余额(元)', 'balanceamount'), fits: seesCosts },
  ] satisfies Fact<TradeTotals>[],
  head: ({ poutcode }) => poutcode,
  under: ({ docdate, customername }) => dayAnd(docdate, customername),
  chip: documentKind,
  facts: [
    { label: '支付方式', field: 'acctype' },
    { label: '销售员', field: 'salesmanname' },
  ],
  figures: [
    quantity('数量', 'totalqty'),
    owed('欠款', 'balanceamount'),
    money('应收', 'totalpriceamount'),
    money('优惠', 'discountamount'),
    amount('实收', 'receivableamount'),
    money('成本金额', 'totalcostamount'),
    { label: '毛利率', field: 'profit' },
    money('毛利', 'grossMargin'),
  ],
  open: billLines.toggle,
}

const sumFigures: Fact<TradeSum>[] = [
  { label: '单数', field: 'singular', kind: 'qty' },
  quantity('数量', 'qty'),
  amount('销售金额', 'salesAmount'),
  { label: '销售额占比', field: 'salesProfit' },
  money('成本金额', 'costPrice'),
  { label: '毛利率', field: 'profit' },
  money('毛利', 'grossMargin'),
]
/** A mode with totals, for each item, salesman, customer … */
const sumsBy = (title: string, operation: Listing<TradeSum>, more: Partial<Mode<TradeSum>>): Mode<TradeSum> => ({
  ...shared,
  ...ofBills,
  title,
  operation,
  filterQuery: { code: forBills },
  head: ({ name }) => name,
  facts: [],
  figures: [...sumFigures, owed('欠款', 'balanceamount')],
  ...more,
})
/** The bills that a total opens. They are narrowed by the name of the total, whose filter rows are left out. */
const billsOf = (key: string, ...without: string[]): Mode<TradeSum>['behind'] => ({
  list: { ...bills, filterQuery: { code: forBills, without } },
  asks: ({ name }) => (name ? { [key]: name } : undefined),
})

const items = sumsBy('按商品汇总', 'statementAppItemdetail', {
  ...ofLines,
  filterQuery: { code: forLines },
  facts: [
    { label: '编码', field: 'code' },
    { label: '型号', field: 'attribute2' },
    { label: '规格', field: 'attribute1' },
    { label: '产地', field: 'attribute3' },
  ],
  figures: sumFigures,
  behind: {
    list: { ...lines, filterQuery: { code: forLines, without: ['itemname', 'itemcode', 'balanceamount'] } },
    // Several items may have the same name.
    asks: ({ name, code }) => ({ itemnameApp: name, itemcode: code }),
  },
})
const shops = sumsBy('按门店汇总', 'statementAppComnoCollect', {
  head: ({ code, name }) => `${code} ${name}`,
  // The same shops as in the grand total above.
  params: ({ filter }) => ({ ...salesScope(), comno: filter.comno ?? ownShops() }),
  behind: {
    list: { ...bills, filterQuery: { code: forBills, without: ['comno'] } },
    asks: ({ code }) => ({ comno: code }),
  },
})
const categories = sumsBy('按分类汇总', 'statementAppselectclassifyDetail', {
  behind: { list: lines, asks: ({ name }) => (name ? { attribute5: name } : undefined) },
})

export const salesReport = {
  title: '销售查询',
  modes: [
    lines,
    bills,
    items,
    sumsBy('按销售员汇总', 'statementAppSalesmanCollect', {
      behind: billsOf('salesmannameApp', 'salesmanname', 'salesmancode'),
    }),
    sumsBy('按开单人汇总', 'statementAppOperatorCollect', {
      behind: billsOf('operatornameApp', 'operatorname', 'operatorcode', 'balanceamount'),
    }),
    sumsBy('按客户汇总', 'statementAppCustomerCollect', {
      behind: billsOf('customernameApp', 'customername', 'customercode', 'balanceamount'),
    }),
    shops,
    categories,
  ],
}
