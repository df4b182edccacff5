import type { Handlers } from '../call.ts'
import { findItem, marketClasses, openMarket, shownItem } from '../market.ts'
import type { Past } from '../past.ts'

/** What everybody in the marketplace reads. */
export const handlers: Handlers = {
  itemClassifyList: (_params, call) => marketClasses(call),
  shopapiItemId: ({ id }, call) => shownItem(findItem(id, call), call),
  shopapiitemGetDetail: ({ id }, call) => shownItem(findItem(id, call), call),
}

export function seed(past: Past) {
  openMarket(past)
}
