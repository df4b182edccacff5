import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { filters, queries } from '../../../standin/seed/filters.ts'

/** Some backends describe these rows as well. */
const elsewhere: Record<string, string[]> = {
  CP040103: ['suppliername', 'pincode'],
  CP020102: ['operatorname', 'salesmanname', 'poutcode'],
  CQ208801: ['operatorname', 'salesmanname', 'poutcode'],
}
const describedAs = (code: string): string[] => [
  ...(elsewhere[code] ?? []),
  ...(filters[code] ?? []).map(({ field }) => field),
  ...(queries[code as keyof typeof queries] ?? []).map(({ columnName }) => columnName),
]

/** The rows that a page names when it asks for those of a condition code. */
function* namedRows() {
  for (const file of readdirSync('src/pages', { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.vue')) continue
    const text = readFileSync(`src/pages/${file}`, 'utf8')
    const [, code] = /<FilterPage\s+code="(\w+)"/.exec(text) ?? []
    const [, options = ''] = /(?:conditions="|statementRows\()\{([\s\S]*?)\}[")]/.exec(text) ?? []
    const [, dates = ''] = /dates: \{([^}]*)\}/.exec(options) ?? []
    const names = [
      ...[...options.matchAll(/(?:texts|scans): \[([^\]]*)\]/g)].flatMap(([, list = '']) => list.match(/\w+/g) ?? []),
      ...[...dates.matchAll(/(\w+):/g)].map(([, name = '']) => name),
    ]
    if (code) for (const name of names) yield { code, name, file }
  }
}

test('a row that a filter page names is described in standin/seed/filters.ts: no other ever shows', () => {
  const named = [...namedRows()]
  expect(named.length).toBeGreaterThan(20)
  expect(named.filter(({ code, name }) => !describedAs(code).includes(name))).toEqual([])
})
