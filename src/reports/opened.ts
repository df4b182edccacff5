import { shallowReactive } from 'vue'
import { useAction } from '@/components/useAction'

/** Cards that a tap opens. Their lines are read at the first tap. */
export function openedCards<Row extends object, Line>(fetch: (row: Row) => Promise<readonly Line[] | undefined>) {
  const known = shallowReactive(new WeakMap<Row, { isOpen: boolean; lines: readonly Line[] }>())
  /** Opens or closes a card. When reading fails, the next tap tries again. */
  const [toggle] = useAction(async (row: Row) => {
    const { isOpen = false, lines = [] } = known.get(row) ?? {}
    const shown = isOpen || lines.length ? lines : await fetch(row)
    if (shown) known.set(row, { isOpen: !isOpen, lines: shown })
  })
  return {
    toggle,
    /** The lines of an open card. Undefined for a closed one. */
    linesOf(row: Row) {
      const card = known.get(row)
      return card?.isOpen ? card.lines : undefined
    },
  }
}
