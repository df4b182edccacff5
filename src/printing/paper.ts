/** Turns the commands for a receipt printer into the rows that it would print. For development and tests. */

/** In dots: 80 mm. */
export const paperWidth = 576
const narrow = 12
/** Height of a character, and width of a Chinese one. */
export const em = 24

export interface Row {
  /** From the top of the paper, in dots. */
  y: number
  text: string
  /** Where each character of the text begins. */
  x: number[]
}
export interface Paper {
  rows: Row[]
  height: number
}

const widthOf = (char: string) => (char < '\x80' ? narrow : em)
/** How many bytes a character has, by its first two. */
const lengthOf = (first: number, second = 0) => (first < 0x80 ? 1 : second < 0x40 ? 4 : 2)

export function readPaper(bytes: ArrayLike<number>): Paper {
  const rows: Row[] = []
  const decoder = new TextDecoder('gb18030')
  let y = 0
  let spacing = 30
  let isCentred = false
  let row: Row = { y, text: '', x: [] }
  /** Where the next character goes. */
  let at = 0

  function feed(dots: number) {
    const shift = isCentred ? (paperWidth - at) / 2 : 0
    if (row.text) rows.push({ ...row, x: row.x.map((x) => x + shift) })
    y += Math.max(dots, row.text ? em : 0)
    row = { y, text: '', x: [] }
    at = 0
  }
  function put(char: string) {
    if (at + widthOf(char) > paperWidth) feed(spacing)
    row.text += char
    row.x.push(...[...char].flatMap((one) => Array(one.length).fill(at)))
    at += widthOf(char)
  }
  /** What each command does, and how many bytes follow its own two. */
  const commands: Record<string, [follow: number, does: (one: number, two: number) => void]> = {
    '1b40': [0, () => {}],
    '1b45': [1, () => {}],
    '1d21': [1, () => {}],
    '1b61': [
      1,
      (side) => {
        isCentred = side === 1
      },
    ],
    '1b33': [
      1,
      (dots) => {
        spacing = dots
      },
    ],
    '1b4a': [1, feed],
    '1b64': [1, (count) => feed(count * spacing)],
    '1b24': [
      2,
      (low, high) => {
        at = high * 256 + low
      },
    ],
  }

  for (let place = 0; place < bytes.length; ) {
    const [first = 0, second = 0, third = 0, fourth = 0] = Array.from(
      { length: 4 },
      (_one, next) => bytes[place + next],
    )
    if (first === 0x0a) {
      feed(spacing)
      place++
    } else if (first < 0x20) {
      const command = commands[(first * 256 + second).toString(16)]
      if (!command) throw new Error(`no command: ${first} ${second}`)
      command[1](third, fourth)
      place += 2 + command[0]
    } else {
      const length = lengthOf(first, second)
      put(decoder.decode(new Uint8Array([first, second, third, fourth].slice(0, length))))
      place += length
    }
  }
  return { rows, height: y }
}

/** The rows as plain text, each character in its column. */
export const linesOf = ({ rows }: Paper) =>
  rows.map(({ text, x }) => {
    let line = ''
    let width = 0
    for (const [place, char] of [...text].entries()) {
      const column = Math.round((x[place] ?? 0) / narrow)
      line += ' '.repeat(Math.max(column - width, 0)) + char
      width = column + widthOf(char) / narrow
    }
    return line.trimEnd()
  })
