import { expect, it } from 'vitest'
import { joined } from '@/components/form/joined'

it.each([
  ['B,Z', ['C', 'A'], 'A,C,Z'],
  ['A,Z', [], 'Z'],
  [null, ['B'], 'B'],
  [undefined, [], ''],
])('%s with %j chosen keeps what is offered elsewhere', (text, chosen, expected) => {
  expect(joined(text, ['A', 'B', 'C'], chosen)).toBe(expected)
})
