import { dialog } from '@/runtime/feedback'

/**
 * Asks before something is lost. "确定" stands in the cancel place, where a thumb doesn't land by habit; only a tap on
 * it acts, never the way back.
 */
export const askAct = async (message: string) =>
  (await dialog({ title: '温馨提示', message, cancelText: '确定', confirmText: '返回' })) === 'cancel'

/** Asks before an entry leaves a form, by the first that it says. A blank one may go at once. */
export async function askEntryRemoval(kind: string, said: readonly unknown[]) {
  const name = said.find(Boolean)
  return !name || askAct(`是否要删除${kind}\n${name}`)
}
