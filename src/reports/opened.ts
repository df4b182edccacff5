import { shallowReactive } from 'vue'
import { useAction } from '@/components/useAction'

/** Cards that a tap opens, with lines that are fetched when they are wanted first. */
export function openedCards<Row extends object, Line>(fetch: (row: Row) => Promise<readonly Line[] | undefined>) {
  const known = shallowReactive(new WeakMap<Row, { isOpen: boolean; lines: readonly Line[] }>())
  /** Opens a card, or closes it again. Lines that couldn't be had are asked for at the next tap. */
  const [toggle] = useAction(async (row: Row) => {
    const { isOpen = false, lines = [] } = known.get(row) ?? {}
    const shown = isOpen || lines.length ? lines : await fetch(row)
    if (shown) known.set(row, { isOpen: !isOpen, lines: shown })
  })
  return {
    toggle,
    /** The lines of a card that is open. */
    linesOf(row: Row) {
      const card = known.get(row)
      return card?.isOpen ? card.lines : undefined
    },
  }
}
