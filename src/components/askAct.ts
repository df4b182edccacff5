import { dialog } from '@/runtime/feedback'

/**
 * Asks before something is lost. True when the user agrees. The button for that stands in the cancel place, where
 * neither Enter nor a hurried thumb finds it. The back key means no.
 */
export const askAct = async (message: string, { title = '温馨提示', acts = '确定', stays = '返回' } = {}) =>
  (await dialog({ title, message, cancelText: acts, confirmText: stays, loses: true })) === 'cancel'

/** Asks before typed work is left. With `isUnanswered` it warns that the work may have been saved already. */
export const askLeave = (isUnanswered = false) =>
  askAct(`${isUnanswered ? '上次提交没有收到答复，可能已经成功。\n' : ''}是否退出当前编辑`, {
    acts: '退出',
    stays: '继续编辑',
  })

/** Asks before an entry is removed from a form, and names it by its first value. An empty one needs no question. */
export async function askEntryRemoval(kind: string, values: readonly unknown[]) {
  const name = values.find(Boolean)
  return !name || askAct(`是否要删除${kind}\n${name}`)
}
