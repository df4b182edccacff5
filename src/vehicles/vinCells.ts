/** A vehicle number while it is typed, and the index of the letter that is typed next. */
export interface Cells {
  letters: readonly string[]
  at: number
}
const size = 17
const end = size - 1

export const noCells: Cells = { letters: Array(size).fill(''), at: 0 }
export const vinOf = ({ letters }: Cells) => letters.join('')
export const isFull = (cells: Cells) => vinOf(cells).length === size

export const fill = (text: string): Cells => ({
  letters: [...text, ...Array(Math.max(size - text.length, 0)).fill('')],
  at: Math.min(text.length, end),
})

const put = (letters: readonly string[], at: number, letter: string) =>
  letters.map((old, place) => (place === at ? letter : old))

/** Types a letter. In a full number it replaces the last one. */
export const press = ({ letters, at }: Cells, letter: string): Cells => ({
  letters: put(letters, at, letter),
  at: Math.min(at + 1, end),
})

/** Deletes the current letter, or if there is none, the one before it. The letters after it stay in their places. */
export function erase({ letters, at }: Cells): Cells {
  const place = letters[at] ? at : Math.max(at - 1, 0)
  return { letters: put(letters, place, ''), at: place }
}
