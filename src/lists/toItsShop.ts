import { inShop } from '@/api'

/** Wraps a `sends` so that the request goes to the record's shop, though the user may work in another one by now. */
export const toItsShop =
  <R extends { comno?: string }, Rest extends unknown[]>(
    sends: (record: R, ...rest: Rest) => object | Promise<object>,
  ) =>
  async (record: R, ...rest: Rest) => ({ ...(await sends(record, ...rest)), ...inShop(record.comno) })
