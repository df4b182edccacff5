import { makePhoneCall } from '@/common/tool'
import { confirm } from '@/runtime/feedback'
import { config } from '@/settings'

const { number } = config.share.phone
export const hasService = Boolean(number)
/** Calls the firm's customer service. */
export async function callService() {
  if (await confirm({ title: '提示', message: `确定拨打电话:${number}吗` })) await makePhoneCall(number)
}
