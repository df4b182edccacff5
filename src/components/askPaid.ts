import { present } from '@/runtime/overlay'
import PayeeCode from './PayeeCode.vue'

/** Shows the shop's QR code for a payment. True when it is paid. Without an amount the customer enters it. */
export const askPaid = async (amount: number | undefined, code: string) =>
  (await present<boolean>(PayeeCode, { amount, code }).done) === true
