import { $T } from '@/common/tool'
import { confirm } from '@/runtime/feedback'
import { config } from '@/settings'

/** The firm's service helps those who can't come in. */
export async function callService() {
  const { number } = config.share.phone
  if (!number || (await confirm({ title: '提示', message: `确定拨打电话:${number}吗` }))) await $T.makePhoneCall(number)
}
