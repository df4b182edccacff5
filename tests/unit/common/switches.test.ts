import { expect, test } from 'vitest'

const read = (glob: Record<string, unknown>) => Object.entries(glob as Record<string, string>)
const records = read(import.meta.glob('/src/records/*.ts', { query: '?raw', import: 'default', eager: true }))
const code = read(import.meta.glob('/src/**/*.{ts,vue}', { query: '?raw', import: 'default', eager: true }))

/** Backends write 1 or "1": `is` takes both, and a comparison with one of them fails on the other without a word. */
test('no state or switch of a record is compared with a number or a text alone', () => {
  const switches = records.flatMap(([, text]) => [...text.matchAll(/(\w+)\?: Switch\b/g)].map(([, name]) => name))
  expect(switches.length).toBeGreaterThan(30)
  // Those of the shop are read as texts, all at once.
  const alone = new RegExp(`(?<!\\bshop\\.)\\b(${['status', 'approval', ...switches].join('|')}) [!=]== '?\\d`, 'g')
  const wrong = code.flatMap(([file, text]) => [...text.matchAll(alone)].map(([found]) => `${file}: ${found}`))
  expect(wrong).toEqual([])
})
