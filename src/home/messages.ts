import { $u } from '@/api'
import { useStore } from '@/store'

/** How many messages the user hasn't read; undefined when nobody is signed in or no answer came. */
export async function countUnread() {
  const { Token, UserInfo } = useStore()
  if (!Token) return undefined
  const params = { size: 20, current: 1, type: 2, acceptCode: UserInfo.usercode, sendType: 5 }
  const reply = await $u.api('messageDetailCountNum', params).catch(() => undefined)
  return reply?.code === 0 ? Number(reply.data) || 0 : undefined
}
