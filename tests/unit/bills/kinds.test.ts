import { expect, it } from 'vitest'
import { documents } from '@/common/documents'
import { hasEntry } from '@/home/entries'
import { storage } from '@/runtime/storage'
import { billDocuments, moneyDocuments } from './definitions.ts'

const all = [...billDocuments, ...moneyDocuments]
it.each(all.map((definition) => [definition.pages.draft, definition] as const))(
  'the document of %s stands in the table of all kinds, with the functions that lead there',
  (_page, definition) => {
    if ('code' in definition) expect(documents[definition.code]?.name).toBeTruthy()
    const pages = Object.values(definition.pages)
    for (const kind of Object.values(documents))
      if (kind?.page && pages.includes(kind.page)) expect(kind.number).toBe(definition.number)
    storage.set('routerList', [])
    expect(pages.filter(hasEntry)).toEqual([])
  },
)

const sources = import.meta.glob<string>('/src/pages/**/*.vue', { query: '?raw', import: 'default', eager: true })
it('no editor is without its document', () => {
  const editors = Object.keys(sources).filter((path) => /use(BillEditor|MoneyDraft)\(/.test(sources[path]!))
  const known = all.map(({ pages }) => `/src/${pages.draft}.vue`)
  expect(editors.filter((path) => !known.includes(path))).toEqual([])
  expect(editors.length).toBeGreaterThan(15)
})
