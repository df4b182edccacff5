import { ref } from 'vue'
import { $u } from '@/api'
import { setBadge } from '@/runtime/device/push'
import { useStore } from '@/store'

/** The number of unread messages. */
export const unread = ref(0)

export async function showUnread(count?: number | string | null) {
  unread.value = Number(count) || 0
  await setBadge(unread.value)
}

/** Reads the number of unread messages, also for the app's icon. Without an answer it stays; signed out it is 0. */
export async function countUnread() {
  const { Token, UserInfo } = useStore()
  if (!Token) return showUnread()
  const params = { size: 20, current: 1, type: 2, acceptCode: UserInfo.usercode, sendType: 5 }
  const reply = await $u.run('messageDetailCountNum', params, { quiet: true })
  if (reply) await showUnread(reply.data)
}
