import { reactive, ref } from 'vue'
import { $u, type CallName, type Paged } from '@/api'
import { alarm } from '@/runtime/device/sound'

interface Fields {
  goods: string
  bin: string
}
const refusals: Fields = { goods: '当前仓库和仓位下，查无此商品', bin: '不存在该仓位！' }

/** Goods come first, then the bin they lie in. Some scanners read a label twice. */
export const placeOfScan = ({ goods, bin }: Fields, code: string): keyof Fields =>
  goods && !bin && code !== goods ? 'bin' : 'goods'

/** Which goods are moved, and the bin they lie in. When both are known, `open` shows what can be moved. */
export function useScanFields(shop: () => string | undefined, open: () => unknown) {
  const fields = reactive<Fields>({ goods: '', bin: '' })
  /** Why the last text was refused. */
  const wrong = ref('')
  const checking = ref(false)

  async function exists(operation: CallName, asked: object) {
    const reply = await $u.run<Paged<object> | null>(operation, { current: 1, comno: shop(), ...asked })
    return reply && Boolean(reply.data?.records?.length)
  }
  /** The field whose text means nothing; none when all is right, and nothing when no answer came. */
  async function findWrong({ goods, bin }: Fields): Promise<keyof Fields | 'none' | undefined> {
    const stock = { size: 2, iszerostock: 0, moveBinWord: goods, ...(bin && { bin }) }
    const isThere = goods ? await exists('warehousedPageTj', stock) : !bin
    if (isThere !== false) return isThere && 'none'
    const isBin = !bin || (await exists('pageStcokm', { size: 99, bin }))
    if (!isBin) return isBin === false ? 'bin' : undefined
    return goods ? 'goods' : 'none'
  }

  /** Counts the texts: an answer about an older one says nothing any more. */
  let last = 0
  async function set(field: keyof Fields, text: string) {
    isTyping = false
    const now = ++last
    fields[field] = text
    wrong.value = ''
    checking.value = true
    const found = await findWrong(fields)
    if (now !== last) return undefined
    checking.value = false
    if (found === 'none') return void (fields.goods && fields.bin && open())
    if (found) wrong.value = refusals[found]
    // What couldn't be looked up is asked again with the next scan.
    fields[found ?? field] = ''
    return alarm()
  }

  let isTyping = false
  return {
    fields,
    wrong,
    checking,
    /** Nothing is looked up before the text is whole. */
    type(field: keyof Fields, text: string) {
      fields[field] = text
      isTyping = true
    },
    enter: (field: keyof Fields, text: string) => isTyping && set(field, text),
    set,
    /** From a hardware scanner. */
    scan(code: string) {
      // The goods don't lie in the bin, and somebody begins anew.
      if (wrong.value && !fields.goods) fields.bin = ''
      return set(placeOfScan(fields, code), code)
    },
    clear() {
      last++
      isTyping = false
      Object.assign(fields, { goods: '', bin: '' })
      wrong.value = ''
      checking.value = false
    },
  }
}
