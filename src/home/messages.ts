import { ref } from 'vue'
import { $u } from '@/api'
import { setBadge } from '@/runtime/device/push'
import { useStore } from '@/store'

/** How many messages the user hasn't read. */
export const unread = ref(0)

/** Counts them anew, for the app's icon as well; without an answer the number stays. Nobody signed in has none. */
export async function countUnread() {
  const { Token, UserInfo } = useStore()
  if (Token) {
    const params = { size: 20, current: 1, type: 2, acceptCode: UserInfo.usercode, sendType: 5 }
    const reply = await $u.run('messageDetailCountNum', params, { quiet: true })
    if (!reply) return
    unread.value = Number(reply.data) || 0
  } else unread.value = 0
  await setBadge(unread.value)
}
