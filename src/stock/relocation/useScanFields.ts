import { reactive, ref } from 'vue'
import { $u, type CallName, type Paged } from '@/api'
import { alarm } from '@/runtime/device/sound'
import { checksAfter } from './scans'

/** Which goods, and the bin they lie in. When both are known and agree, `open` shows what can be moved. */
export function useScanFields(shop: () => string | undefined, open: () => unknown) {
  const fields = reactive({ goods: '', bin: '' })
  /** What was wrong with the last text. */
  const wrong = ref('')
  const checking = ref(false)

  async function exists(operation: CallName, asked: object) {
    const reply = await $u.run<Paged<object> | null>(operation, { current: 1, comno: shop(), ...asked })
    return reply && Boolean(reply.data?.records?.length)
  }
  const checks = {
    bin: {
      isKnown: ({ bin }: typeof fields) => exists('pageStcokm', { size: 99, bin }),
      refusal: '不存在该仓位！',
    },
    goods: {
      isKnown: ({ goods, bin }: Partial<typeof fields>) =>
        exists('warehousedPageTj', { size: 2, iszerostock: 0, moveBinWord: goods, bin }),
      refusal: '当前仓库和仓位下，查无此商品',
    },
  }

  /** Counts the texts: an answer about an older one says nothing any more. */
  let last = 0
  /** What is being typed is not looked up before that is done. */
  let isTyping = false
  function type(field: keyof typeof fields, text: string) {
    fields[field] = text
    isTyping = true
  }
  const enter = (field: keyof typeof fields, text: string) => isTyping && set(field, text)
  /** The same once more is looked up again: somebody may have left the goods that it had opened. */
  async function set(field: keyof typeof fields, text: string) {
    isTyping = false
    const now = ++last
    const wasWrong = Boolean(wrong.value)
    fields[field] = text
    wrong.value = ''
    const due = checksAfter(field, fields)
    checking.value = due.length > 0
    for (const check of due) {
      const isKnown = await checks[check].isKnown(fields)
      if (now !== last) return
      if (isKnown) continue
      // Whoever goes on with other goods after a refusal is done with the bin before, and scans theirs next.
      const isNext = isKnown === false && wasWrong && field === 'goods' && (await checks.goods.isKnown({ goods: text }))
      if (now !== last) return
      checking.value = false
      // What couldn't be looked up is asked again with the next scan.
      fields[isNext ? 'bin' : check] = ''
      if (isNext) return
      if (isKnown === false) wrong.value = checks[check].refusal
      return alarm()
    }
    checking.value = false
    if (due.includes('goods')) open()
  }
  function clear() {
    last++
    isTyping = false
    Object.assign(fields, { goods: '', bin: '' })
    wrong.value = ''
    checking.value = false
  }
  return { fields, wrong, checking, type, enter, set, clear }
}
