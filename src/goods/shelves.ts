import { is } from '@/common/text'
import type { Shelf } from '@/records/goods'

/** Which shops offer an item. */
export const shelfStates = ['否', '限时上架', '永久上架']
export const isTimed = ({ upshelf }: Shelf) => is(upshelf, 1)

export const newShelf = (comno = ''): Shelf => ({ comno, upshelf: 0, upshelfstartdate: '', upshelfenddate: '' })

/** Only shops that offer the item show; if none does, the first one, to begin with. */
export function shownShelves(stored: Shelf[], shops: { comno: string }[]) {
  const known = stored.filter(({ comno }) => shops.some((shop) => shop.comno === comno))
  const offering = known.filter(({ upshelf }) => Number(upshelf))
  return offering.length ? offering : [known[0] ?? newShelf(shops[0]?.comno)]
}

export function shelfRefusal(shelves: Shelf[]) {
  if (!shelves.some(({ comno }) => comno)) return '请添加门店'
  const isWhole = (shelf: Shelf) => !isTimed(shelf) || (shelf.upshelfstartdate && shelf.upshelfenddate)
  if (!shelves.every(isWhole)) return '门店信息填写完整'
  const isLate = (shelf: Shelf) => isTimed(shelf) && (shelf.upshelfenddate ?? '') <= (shelf.upshelfstartdate ?? '')
  return shelves.some(isLate) ? '结束时间必须晚于开始时间' : ''
}

/** All shops of the firm: those that don't show aren't offering. Shops that the user can't see keep what they had. */
export function savedShelves(shelves: Shelf[], shops: { comno: string }[], stored: Shelf[] = []): Shelf[] {
  const known = shops.map(({ comno }) => ({
    ...stored.find((shelf) => shelf.comno === comno),
    ...(shelves.find((shelf) => shelf.comno === comno) ?? newShelf(comno)),
  }))
  return [...known, ...stored.filter(({ comno }) => !shops.some((shop) => shop.comno === comno))]
}
