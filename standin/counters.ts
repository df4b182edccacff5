import type { Call, Handlers } from './call.ts'
import type { Part } from './part.ts'

/** The counters of the home page, by the operation that asks for them. Without an area to count they are 0. */
const boards = {
  erphomeOutmTotal: ['销售待审核', '销售待结算'],
  erphomeIndTotal: ['入库待审核', '入库待结算'],
  erphomeQuotationxTotal: ['询价待处理'],
  erphomePayoutmTotal: ['其他收入待审核', '其他支出待审核'],
  erphomeStockcheckmTotal: ['盘点待审核', '成本盈亏待审核', '缺货预警'],
  shareCustomerTotalApi: ['微客待审核'],
  erphomeAuthorityTotal: ['会员到期'],
}

export function countersFor(parts: Part[]): Handlers {
  const counters = new Map<string, (call: Call) => number>()
  const labels = Object.values(boards).flat()
  for (const [label, count] of parts.flatMap((part) => Object.entries(part.counters ?? {}))) {
    if (!labels.includes(label)) throw new Error(`No page shows the counter ${label}`)
    if (counters.has(label)) throw new Error(`${label} is counted twice`)
    counters.set(label, count)
  }
  const show = (models: string[]) => (_params: object, call: Call) =>
    models.map((model) => ({ model, num: counters.get(model)?.(call) ?? 0 }))
  return Object.fromEntries(Object.entries(boards).map(([operation, models]) => [operation, show(models)]))
}
