import { ref } from 'vue'
import { $u } from '@/api'
import { setBadge } from '@/runtime/device/push'
import { useStore } from '@/store'

/** How many messages the user hasn't read. */
export const unread = ref(0)

export async function showUnread(count?: number | string | null) {
  unread.value = Number(count) || 0
  await setBadge(unread.value)
}

/** Counts them anew, for the app's icon as well; without an answer the number stays. Nobody signed in has none. */
export async function countUnread() {
  const { Token, UserInfo } = useStore()
  if (!Token) return showUnread()
  const params = { size: 20, current: 1, type: 2, acceptCode: UserInfo.usercode, sendType: 5 }
  const reply = await $u.run('messageDetailCountNum', params, { quiet: true })
  if (reply) await showUnread(reply.data)
}
