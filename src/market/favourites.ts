import { $u } from '@/api'
import { useStore } from '@/store'

/** The device knows which goods are marked; numbers come as texts, too. */
const others = (id: number | string) => useStore().collectBrowse.filter((one) => String(one) !== String(id))
export const isFavourite = (id: number | string) => others(id).length < useStore().collectBrowse.length

let changes = 0
/** They may have been marked on another phone. */
export async function readFavourites() {
  const before = changes
  const reply = await $u.run('shopapItemCollectionListIds', {}, { quiet: true })
  if (reply && changes === before) useStore().setCollectBrowse(reply.data ?? [])
}

export async function markFavourite(itemId: number | string, isMarked: boolean) {
  if (!(await $u.run(isMarked ? 'shopapItemCollectionAdd' : 'shopapItemCollectionDel', { itemId }))) return false
  changes++
  useStore().setCollectBrowse(isMarked ? [...others(itemId), itemId] : others(itemId))
  return true
}
