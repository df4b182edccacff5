import { $u } from '@/api'
import { useStore } from '@/store'

/** The other marked goods. Their ids are in the store, as numbers or as texts. */
const others = (id: number | string) => useStore().collectBrowse.filter((one) => String(one) !== String(id))
export const isFavourite = (id: number | string) => others(id).length < useStore().collectBrowse.length

let changes = 0
/** Reads them again from the backend, as they may have been changed on another phone. */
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
