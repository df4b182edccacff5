import { present } from '@/runtime/overlay'
import PayeeCode from './PayeeCode.vue'

/** Has a customer pay with the shop's code, which is a picture: so much, or what they enter. True when they have. */
export const askPaid = async (amount: number | undefined, code: string) =>
  (await present<boolean>(PayeeCode, { amount, code }).done) === true
