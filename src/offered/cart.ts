import { is } from '@/common/text'
/** A line of a cart that is stored on the phone, for pages of other apps. Our malls have theirs in the backend. */

export interface CartLine {
  id: string | number
  qt: number | string
  checked?: boolean
  [field: string]: unknown
}

const isSame = (one: Pick<CartLine, 'id'>, other: Pick<CartLine, 'id'>) => String(one.id) === String(other.id)

export const localCart = (stored: () => CartLine[], keep: (lines: CartLine[]) => void) => ({
  /** Adds to the quantity of a line, or puts a new line at the top. */
  setAddShopping: (line: CartLine) => {
    const more = ({ qt }: CartLine) => Number(qt) + Number(line.qt)
    const lines = stored()
    keep(
      lines.some((known) => isSame(known, line))
        ? lines.map((known) => (isSame(known, line) ? { ...known, qt: more(known) } : known))
        : [{ ...line, checked: false }, ...lines],
    )
  },
  /** Type "1" takes one off, down to 1. Any other adds one. */
  setShoppingQt: ({ index, type }: { index: number; type: string | number }) => {
    const change = (qt: number) => (is(type, 1) ? Math.max(1, qt - 1) : qt + 1)
    keep(stored().map((line, place) => (place === index ? { ...line, qt: change(Number(line.qt)) } : line)))
  },
  /** Ticks a line or unticks it; -1 ticks all, -2 none. */
  setShoppingChecked: ({ index }: { index: number }) =>
    keep(
      stored().map((line, place) => {
        if (index < 0) return { ...line, checked: index === -1 }
        return place === index ? { ...line, checked: !line.checked } : line
      }),
    ),
  /** Removes the ticked lines. */
  setShoppingDelete: () => keep(stored().filter((line) => !line.checked)),
  /** Removes ordered lines. */
  setStay: (lines: Pick<CartLine, 'id'>[]) =>
    keep(stored().filter((line) => !lines.some((gone) => isSame(gone, line)))),
})
