import { expect, test } from 'vitest'
import { findLine, isClash, isDone, withMore, withRest } from '@/warehouse/count'

interface Line {
  code: string
  done: number
  missing: number
  qty: number
}
const tally = { done: 'done', missing: 'missing', of: 'qty' } as const
const line = (code: string, done: number, missing: number, qty: number): Line => ({ code, done, missing, qty })
/** Scans these goods so often, and tells what became of the lines. */
function scan(lines: Line[], times: number) {
  const now = [...lines]
  let refused = 0
  for (let time = 0; time < times; time++) {
    const { line, isFull } = findLine(
      now.filter(({ code }) => code === 'A'),
      tally,
    )
    if (!line || isFull) refused++
    else now[now.indexOf(line)] = withMore(line, 1, tally)
  }
  return [...now.map(({ done, missing }) => `${done}+${missing}`), refused].join(' ')
}

test.each([
  ['fills the first line, then the next', [line('A', 0, 0, 2), line('A', 0, 0, 3)], 6, '2+0 3+0 1'],
  ['what was missing has come', [line('A', 3, 2, 5)], 1, '4+1 0'],
  ['what is missing here lies in the next bin', [line('A', 3, 2, 5), line('A', 0, 0, 2)], 3, '4+1 2+0 0'],
  ['room comes before what is missing', [line('A', 0, 1, 2)], 1, '1+1 0'],
  ['no whole piece is left', [line('A', 4.5, 0, 5)], 1, '4.5+0 1'],
  ['other goods stay', [line('B', 0, 0, 1), line('A', 0, 0, 1)], 2, '0+0 1+0 1'],
  ['goods that aren’t in the task', [line('B', 0, 0, 1)], 1, '0+0 1'],
])('%s', (_what, lines, times, outcome) => {
  expect(scan(lines, times)).toBe(outcome)
})

test('a third of a metre that a sum has left over doesn’t keep a line open', () => {
  const sold = line('A', 0, 0, 1.1 * 3)
  expect(isDone({ ...sold, done: 3.3 }, tally)).toBe(true)
  expect(withRest({ ...sold, done: 2.7 }, sold, tally).missing).toBe(0.6)
  expect(withMore(line('A', 1.1, 2.2, 1.1 * 3), 1, tally)).toMatchObject({ done: 2.1, missing: 1.2 })
})

test('no more is put away than came', () => {
  const shelving = { ...tally, come: 'come' } as const
  const short = { ...line('A', 0, 1, 2), come: 1 }
  const full = withMore(short, 2, shelving)
  expect(full).toMatchObject({ done: 1, missing: 1 })
  expect(findLine([full], shelving)).toEqual({ line: full, isFull: true })
  // Some backends don't say how many came.
  expect(withMore({ ...short, come: null }, 2, shelving)).toMatchObject({ done: 2, missing: 0 })
})

test('a line that is stored as it was, as it was sent, or as it was meant isn’t somebody else’s', () => {
  const edit = { before: '{"n":1}', sent: '{"n":2}', now: { n: 3 } }
  expect([1, 2, 3, 4].map((n) => isClash(edit, JSON.stringify({ n })))).toEqual([false, false, false, true])
})
