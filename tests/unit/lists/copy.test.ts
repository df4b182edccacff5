import { expect, test, vi } from 'vitest'
import { useCopy } from '@/lists/useCopy'

const asked = vi.hoisted(() => vi.fn())
vi.mock(import('@/runtime/feedback'), async (original) => ({ ...(await original()), dialog: asked }))

interface Line {
  id?: number
  item: string
  qty: number
  cost?: number
}
interface Order {
  bin?: string
  lines: Line[]
}
const line = (item: string, qty: number, id?: number): Line => ({ id, item, qty })
const [oil, twin, lamp, belt] = [line('oil', 1, 1), line('oil', 1, 3), line('lamp', 1, 2), line('belt', 1)]

test.each<[string, sent: Order, now: Order, typed: Order, shown: Order]>([
  [
    'a line that it has added isn’t added again, though a colleague has changed another one',
    { lines: [oil, lamp, belt] },
    { lines: [line('oil', 5, 7), line('lamp', 1, 8), line('belt', 1, 9)] },
    { lines: [oil, lamp, belt] },
    { lines: [line('oil', 5, 7), line('lamp', 1, 8), line('belt', 1, 9)] },
  ],
  [
    'a line that it has added isn’t added again, though the user is not told its cost',
    { lines: [oil, lamp, { ...belt, cost: 5 }] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8), line('belt', 1, 9)] },
    { lines: [oil, lamp, { ...belt, cost: 5 }] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8), line('belt', 1, 9)] },
  ],
  [
    'a line that it has added isn’t added again, though the backend has worked out its cost',
    { lines: [oil, lamp, belt] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8), { ...line('belt', 1, 9), cost: 5 }] },
    { lines: [oil, lamp, belt] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8), { ...line('belt', 1, 9), cost: 5 }] },
  ],
  [
    'a line that it has changed can be changed again',
    { lines: [oil, line('lamp', 2, 2)] },
    { lines: [line('oil', 5, 7), line('lamp', 2, 8)] },
    { lines: [oil, line('lamp', 3, 2)] },
    { lines: [line('oil', 5, 7), line('lamp', 3, 8)] },
  ],
  [
    'a line that it has removed doesn’t take an equal one with it',
    { lines: [twin, lamp] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8)] },
    { lines: [twin, lamp] },
    { lines: [line('oil', 1, 7), line('lamp', 1, 8)] },
  ],
  [
    'a line that it has removed can be added again',
    { lines: [oil, twin] },
    { lines: [line('oil', 1, 7), line('oil', 1, 8)] },
    { lines: [oil, twin, line('lamp', 2)] },
    { lines: [line('oil', 1, 7), line('oil', 1, 8), line('lamp', 2)] },
  ],
  [
    'what has not arrived stays, though a colleague has typed some of it, too',
    { lines: [oil, line('lamp', 2, 2), belt] },
    { lines: [line('oil', 1, 7), line('lamp', 2, 8)] },
    { lines: [oil, line('lamp', 2, 2), belt] },
    { lines: [line('oil', 1, 7), line('lamp', 2, 8), belt] },
  ],
  [
    'what has not arrived stays, also if it looks alike',
    { bin: '1.10', lines: [oil, lamp, line('oil', 1)] },
    { bin: '1.1', lines: [oil, lamp] },
    { bin: '1.10', lines: [oil, lamp, line('oil', 1)] },
    { bin: '1.10', lines: [oil, lamp, line('oil', 1)] },
  ],
])('after a save without an answer, %s', async (_what, unanswered, now, typed, shown) => {
  let order: Order = { lines: [] }
  const copy = useCopy<Order>({
    parts: [{ label: '仓位', fields: ['bin'] }],
    rows: {
      field: 'lines',
      entered: ['qty', 'cost'],
      untold: ['cost'],
      about: ({ item }) => item,
      name: ({ item }) => item,
      tells: ({ qty }) => `×${qty}`,
      sum: (lines) => String(lines.length),
    },
    current: () => order,
    change(fields) {
      order = { ...order, ...fields }
    },
  })
  const lines = unanswered.lines.includes(twin) ? [oil, twin, lamp] : [oil, lamp]
  copy.restore({ read: { bin: '1.1', lines }, unanswered }, typed)
  await copy.catchUp(now)
  expect(order).toEqual({ bin: '1.1', ...shown })
  expect(asked).not.toHaveBeenCalled()
})
