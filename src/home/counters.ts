import { reactive, ref } from 'vue'
import { $u, type CallName } from '@/api'
import { $config } from '@/common/config'
import { $sys } from '@/common/sys'
import type { RoutePath } from '@/routes'
import { toast } from '@/runtime/feedback'
import { openPage, type Query } from '@/runtime/pages'
import { useStore } from '@/store'

/** Work that waits for somebody: how much, and where. */
interface CounterRule {
  label: string
  code: string
  operation: CallName
  /** The figure's name in a summary reply; a list reply has only its total. */
  model?: string
  params?: () => object
  page?: RoutePath
  query?: Query
  /** Opens only with this permission. */
  needs?: [code: string, refusal: string]
}

const today = () => ({ startTime: $config.getNowFormatDate('1'), endTime: $config.getNowFormatDate('1') })
const one = (params: object) => () => ({ current: 1, size: 1, ...params })

const rules: CounterRule[] = [
  {
    label: '待收货',
    code: 'sys:7535',
    operation: 'entermPage',
    params: one({ gridCode: 'GW010102', conditionCode: 'QW010102', status: 0 }),
    page: 'pages/wmsruku/wmsruku',
    query: { typeIndex: 1 },
  },
  {
    label: '待拣货',
    code: 'sys:7529',
    operation: 'pickmPage',
    params: one({ status: 1 }),
    page: 'pages/wmsjianhuo/wmsjianhuo',
    query: { typeIndex: 1 },
  },
  {
    label: '待上架',
    code: 'sys:7537',
    operation: 'entermPage1',
    params: one({ gridCode: 'GW010106', conditionCode: 'QW010106', status: 3 }),
    page: 'pages/wmsshangjia/wmsshangjia',
    query: { typeIndex: 1 },
  },
  {
    label: '外采待审',
    code: 'sys:5075',
    operation: 'erphomeIndTotal',
    model: '入库待审核',
    page: 'pages/storage/list/list',
    query: { type: 0 },
  },
  {
    label: '外采待结',
    code: 'sys:5078',
    operation: 'erphomeIndTotal',
    model: '入库待结算',
    page: 'pages/storage/list/list',
    query: { type: 1 },
  },
  {
    label: '销售待审',
    code: 'sys:5081',
    operation: 'erphomeOutmTotal',
    model: '销售待审核',
    page: 'pages/outbound/list/list',
    query: { type: 0 },
  },
  {
    label: '销售待结',
    code: 'sys:5084',
    operation: 'erphomeOutmTotal',
    model: '销售待结算',
    page: 'pages/outbound/list/list',
    query: { type: 1 },
  },
  {
    label: '待报价',
    code: 'sys:5087',
    operation: 'erphomeQuotationxTotal',
    model: '询价待处理',
    page: 'pages/capacity/enquiry/enquiry',
  },
  {
    label: '盘点待审',
    code: 'sys:5090',
    operation: 'erphomeStockcheckmTotal',
    model: '盘点待审核',
    page: 'pages/capacity/checkInventory/list/list',
    query: { type: 0 },
  },
  {
    label: '盈亏待审',
    code: 'sys:5093',
    operation: 'erphomeStockcheckmTotal',
    model: '成本盈亏待审核',
    page: 'pages/capacity/profit/list/list',
    query: { type: 0 },
  },
  {
    label: '收入待审',
    code: 'sys:5096',
    operation: 'erphomePayoutmTotal',
    model: '其他收入待审核',
    page: 'pages/capacity/otherIncome/history/history',
    query: { type: 0 },
  },
  {
    label: '支出待审',
    code: 'sys:5099',
    operation: 'erphomePayoutmTotal',
    model: '其他支出待审核',
    page: 'pages/capacity/otheRexpend/history/history',
    query: { type: 0 },
  },
  {
    label: '微客待审核',
    code: 'sys:5117',
    operation: 'shareCustomerTotalApi',
    model: '微客待审核',
    params: today,
    page: 'pages/user/customer/customer',
    query: { index: 1 },
  },
  {
    label: '会员到期',
    code: 'sys:6665',
    operation: 'erphomeAuthorityTotal',
    model: '会员到期',
    params: today,
    page: 'pages/user/customer/customer',
    needs: ['sys:3172', '你需要配置客户档案查看权限'],
  },
  { label: '缺货预警', code: 'sys:7562', operation: 'erphomeStockcheckmTotal', model: '缺货预警' },
]

export interface Counter {
  rule: CounterRule
  /** Missing until it is known; "--" when it could not be had. */
  count?: string
}

export function useCounters() {
  const store = useStore()
  const counters = ref<Counter[]>([])
  const figures = ref<{ receiptAmount?: number; saleBillQty?: number }>()

  async function loadFigures() {
    const reply = await $u.run('amountAndCustomer')
    if (reply?.data) figures.value = reply.data
    return Boolean(reply?.data)
  }

  /** Counters that share an operation share its reply. */
  async function count(operation: CallName, shown: Counter[]) {
    const reply = await $u.api(operation, shown[0]?.rule.params?.() ?? {}).catch(() => undefined)
    for (const counter of shown) {
      const { model } = counter.rule
      const found = model
        ? (Array.isArray(reply?.data) ? reply.data : []).find((item: { model: string }) => item.model === model)?.num
        : reply?.code === 0
          ? reply.data?.total
          : undefined
      counter.count = String(found ?? '--')
    }
  }

  async function load() {
    if (!store.Token) return
    const shown = rules.filter(({ code }) => $sys(code)).map((rule) => reactive<Counter>({ rule }))
    const known = new Map(counters.value.map(({ rule, count: value }) => [rule.label, value]))
    for (const counter of shown) counter.count = known.get(counter.rule.label)
    counters.value = shown
    const operations = [...new Set(shown.map(({ rule }) => rule.operation))]
    await Promise.all([
      ...operations.map((operation) =>
        count(
          operation,
          shown.filter(({ rule }) => rule.operation === operation),
        ),
      ),
      loadFigures(),
    ])
  }

  function open({ page, query, needs }: CounterRule) {
    if (needs && !$sys(needs[0])) return toast(needs[1])
    if (page) openPage(page, query)
  }

  return { counters, figures, load, loadFigures, open }
}
