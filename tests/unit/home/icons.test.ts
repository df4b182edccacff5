import { expect, test } from 'vitest'
import { icons } from '@/home/icons'
import { permissionTree } from '../../../standin/seed/jobs.ts'

const functions = permissionTree('admin').map(({ name, type, children }) => ({
  group: name,
  names: type ? children.filter((node) => node.type).map((node) => node.name) : [],
}))

test.each(functions)('each function under $group has a picture of its own', ({ names }) => {
  expect(names.filter((name) => !icons[name])).toEqual([])
  // A history has the picture of what it lists, with a clock.
  const plain = names.filter((name) => !name.endsWith('历史'))
  expect(new Set(plain.map((name) => icons[name])).size).toBe(plain.length)
  const past = names.filter((name) => name.endsWith('历史'))
  expect(new Set(past.map((name) => icons[name])).size).toBe(past.length)
})
