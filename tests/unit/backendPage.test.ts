import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { documents } from '@/common/documents'

const page = 'docs/backend.md'

/** What a right is for, where the code beside it says so. */
function wordOf(before: string, after: string) {
  const [, name] = /name: '([^'$]+)',[^{}]*$/.exec(before) ?? []
  const [, key] = /(\w+): $/.exec(before) ?? []
  const [, label] = /^[^>]*[^:]aria-label="([^"]+)"/.exec(after) ?? []
  return name ?? label ?? (key === 'right' || key === 'code' ? undefined : key)
}

function codes() {
  const places = new Map<string, { rights: Set<string>; others: Set<string> }>()
  for (const file of readdirSync('src', { recursive: true, encoding: 'utf8' }).sort()) {
    if (!/\.(ts|vue)$/.test(file) || file.endsWith('samples.ts')) continue
    const text = readFileSync(`src/${file}`, 'utf8')
    const place = file
      .replaceAll('\\', '/')
      .replace(/\.\w+$/, '')
      .split('/')
      .slice(0, 3)
      .join('/')
    const known = places.get(place) ?? { rights: new Set(), others: new Set() }
    for (const { 0: found, 1: code = '', index } of text.matchAll(/'sys:(\d+)'/g))
      known.rights.add(
        [wordOf(text.slice(Math.max(0, index - 200), index), text.slice(index + found.length)), code]
          .filter(Boolean)
          .join(' '),
      )
    for (const [, code = ''] of text.matchAll(/'([CGPQ][GPQW]\d{6})'/g)) known.others.add(code)
    if (known.rights.size || known.others.size) places.set(place, known)
  }
  return [...places].map(([place, { rights, others }]) => `- ${place}: ${[...rights, ...others].join(', ')}`).join('\n')
}

const parts: Record<string, () => string> = {
  documents: () =>
    Object.entries(documents)
      .flatMap(([code, document]) => (document?.page ? [`${code} ${document.name}`] : []))
      .join(', '),
  codes,
}

/** `npx vitest run --project unit tests/unit/backendPage.test.ts -u` writes it anew. */
test('the page for backends has the numbers that the code asks for', async () => {
  const now = readFileSync(page, 'utf8').replace(
    /<!-- (\w+) -->\n[\s\S]*?<!-- end -->/g,
    (_, name) => `<!-- ${name} -->\n\n${parts[name]!()}\n\n<!-- end -->`,
  )
  await expect(now).toMatchFileSnapshot(`../../${page}`)
})
