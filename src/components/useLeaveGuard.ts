import { confirm } from '@/runtime/feedback'
import { onBackPress } from '@/runtime/pages'

/** Asks before typed work is left behind. Pages that close themselves after a save aren't asked. */
export function useLeaveGuard(isChanged: () => boolean) {
  let asks = false
  onBackPress((leave) => {
    if (!isChanged()) return false
    if (!asks) {
      asks = true
      confirm({ message: '是否退出当前编辑' }).then((leaves) => {
        asks = false
        if (leaves) leave()
      })
    }
    return true
  })
}
