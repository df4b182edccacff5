import { dialog } from '@/runtime/feedback'

/**
 * Asks before something is lost. What acts stands in the cancel place, where neither a thumb nor Enter lands by habit;
 * only a tap on it acts, never the way back.
 */
export const askAct = async (message: string, { title = '温馨提示', acts = '确定', stays = '返回' } = {}) =>
  (await dialog({ title, message, cancelText: acts, confirmText: stays, loses: true })) === 'cancel'

/** Before something typed is left behind. Whoever thinks that it wasn't stored would enter it once more. */
export const askLeave = (isUnanswered = false) =>
  askAct(`${isUnanswered ? '上次提交没有收到答复，可能已经成功。\n' : ''}是否退出当前编辑`, {
    acts: '退出',
    stays: '继续编辑',
  })

/** Asks before an entry leaves a form, by the first that it says. A blank one may go at once. */
export async function askEntryRemoval(kind: string, said: readonly unknown[]) {
  const name = said.find(Boolean)
  return !name || askAct(`是否要删除${kind}\n${name}`)
}
