import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'

const read = (file: string) => readFileSync(file, 'utf8')
const all = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, found]) => String(found))

/** Controls that templates name, and those behind functions such as showToast. */
function usedControls() {
  const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(vue|ts)$/.test(file))
    .map((file) => read(join('src', file)))
    .join('\n')
  const imported = all(code, /import \{([^}]+)\} from 'vant'/g).flatMap((names) => all(names, /\b([A-Za-z]+)\b/g))
  return new Set([
    ...all(code, /<van-([a-z-]+)/g),
    ...imported.map((name) =>
      name
        .replace(/^(show|close)/, '')
        .replace(/(?<=.)[A-Z]/g, (letter) => `-${letter}`)
        .toLowerCase(),
    ),
  ])
}

it('styles/kit.css has the styles of the controls in use, of what they are made of, and no others', () => {
  const used = [...usedControls()].map((name) => `vant/es/${name}/style/index.mjs`)
  const needed = used.flatMap((file) =>
    all(read(join('node_modules', file)), /"(.+\.css)"/g).map((style) => join(file, '..', style)),
  )
  expect(used.length).toBeGreaterThan(20)
  expect(all(read('src/styles/kit.css'), /"(.+)"/g).sort()).toEqual([...new Set(needed)].sort())
})
