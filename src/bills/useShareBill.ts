import { $u } from '@/api'
import { $config } from '@/common/config'
import { useAction } from '@/components/useAction'
import { toast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { config } from '@/settings'

export interface SharedBill {
  /** What the backend calls this kind of bill. */
  billType: 'outm' | 'inm' | 'baojia'
  number: string
  title: string
  summary: string
  /** The page of the share site, with the token that opens the bill. */
  path: (token: string) => string
}

const hasOfficeMessenger = () =>
  $config.qiw() === '1' && storage.get<{ isEnterpriseWechat?: string }>('wxApi')?.isEnterpriseWechat === '1'

/** Shares a link to a bill; a link without a token would open nothing, so none is shared then. */
export function useShareBill() {
  return useAction(async (bill: SharedBill, through: 'messenger' | 'office' = 'messenger') => {
    const reply = await $u.run<string>('shareTokenToken', { billType: bill.billType, billCode: bill.number })
    if (!reply) return
    if (!reply.data) return toast('分享失败，请重新分享')
    const { shareLink, officeMessenger } = await import('@/runtime/device/share')
    const link = {
      url: `${config.share?.site}${bill.path(reply.data)}`,
      title: bill.title,
      summary: bill.summary,
      picture: config.share?.login,
    }
    if (through === 'office' && hasOfficeMessenger()) await officeMessenger.shareLink(link)
    else await shareLink(link)
  })
}

/** The enterprise messenger is offered where the firm uses it and the phone has it. */
export async function canShareToOffice() {
  if (!hasOfficeMessenger()) return false
  const { officeMessenger } = await import('@/runtime/device/share')
  return officeMessenger.isAppInstalled()
}
