import { inShop } from '@/api'

/** A document belongs to its shop, whichever one the user works in by now: whatever is sent for it goes there. */
export const toItsShop =
  <R extends { comno?: string }, Rest extends unknown[]>(
    sends: (record: R, ...rest: Rest) => object | Promise<object>,
  ) =>
  async (record: R, ...rest: Rest) => ({ ...(await sends(record, ...rest)), ...inShop(record.comno) })
