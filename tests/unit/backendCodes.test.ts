import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { type Operation, operations } from '@/api/operations'
import type { BillDocument } from '@/bills/documents/document'
import { documents } from '@/common/documents'
import type { State } from '@/lists/states'
import * as tasks from '@/warehouse/states'
import { filters, queries } from '../../standin/seed/filters.ts'
import { forms, stockForms } from '../../standin/seed/forms.ts'
import { homeCodes, menu } from '../../standin/seed/menu.ts'

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(ts|vue)$/.test(file) && !file.endsWith('samples.ts'))
  .map((file) => ({ file: file.replaceAll('\\', '/'), text: readFileSync(`src/${file}`, 'utf8') }))
  .sort((one, other) => one.file.localeCompare(other.file))

const list = (texts: (string | undefined)[]) => [...new Set(texts.filter(Boolean))].join(', ')
const table = (head: string[], rows: (string | undefined)[][]) =>
  [head, head.map(() => '---'), ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
const pathOf = (name = '') => {
  const operation = (operations as Record<string, Operation | undefined>)[name]
  return operation && `\`${operation.path.replace(/\?.*/, '')}\``
}
const named = (states: readonly State[]) =>
  list(states.map(({ name, value = '' }) => (value === '' ? '' : `${value} ${name}`)))

/** Bills, stock documents and money: whatever is loaded, listed and saved. */
type Stored = Pick<BillDocument, 'operations' | 'states' | 'pages' | 'number'> &
  Partial<Pick<BillDocument, 'lines' | 'steps'>> & { check?: { name: string; operation?: string } }
const modules = import.meta.glob<Record<string, Stored>>(
  ['/src/bills/documents/*.ts', '/src/stock/{cloud,documents}/*.ts', '/src/money/*.ts'],
  { eager: true },
)
const stored = Object.values(modules)
  .flatMap((module) => Object.values(module))
  .filter((one) => one?.operations?.list)
/** What the menu calls the page where one is written, or else their list. */
const nameOf = ({ pages }: Stored) =>
  [pages.draft, pages.list]
    .map((path) => `/${path.replace('otheRexpend/', 'otherExpend/')}`)
    .flatMap((path) => menu.flatMap(({ entries }) => entries.filter(({ appUrl }) => appUrl?.startsWith(path))))
    .map(({ name }) => name)[0]

/** Which rows a form or a filter has, by its code, and where the code asks for them. */
const described = (path: string, rowsOf: Record<string, { field?: string; columnName?: string }[]>) =>
  Object.entries(rowsOf).map(([code, rows]) => [
    code,
    `\`${path}\``,
    list(sources.map(({ file, text }) => (text.includes(code) ? file.replace(/^pages\/|\.\w+$/g, '') : ''))),
    list(rows.map(({ field, columnName }) => field ?? columnName)),
  ])

const page = () => `# Codes that app and backend share

Written by \`npx vitest run --project unit tests/unit/backendCodes.test.ts -u\`. [What a backend owes the app](backend.md) says how they are used.

## Menu and rights

${table(
  ['List', 'Function', 'Address', 'Rights'],
  [
    ['', '首页', '', homeCodes],
    ...menu.flatMap(({ title, list, codes, entries }) => [
      [`\`${list}\``, title, '', codes],
      // The app lists the transfers itself.
      ...entries.map(({ name, appUrl, codes }) => ['', name, name.startsWith('调拨') ? '' : (appUrl ?? ''), codes]),
    ]),
  ],
)}

## Documents

${table(
  ['Document', 'Number, lines', 'List, one', 'Save, change', 'Steps', '`approval`'],
  stored.map((one) => [
    nameOf(one),
    list([one.number, one.lines].filter((field) => typeof field === 'string')),
    list([one.operations.list, one.operations.load].map(pathOf)),
    list([one.operations.save, one.operations.update].map(pathOf)),
    list((one.steps ?? [one.check!]).map(({ name, operation }) => operation && `${name} ${pathOf(operation)}`)),
    named(one.states),
  ]),
)}

Their \`functioncode\`: ${list(Object.entries(documents).map(([code, kind]) => kind?.page && `${code} ${kind.name}`))}

## Tasks of a warehouse

${table(
  ['List', '`status`'],
  [
    ['`enterm/page`', named(tasks.inboundStates)],
    ['`enterm/lackPage`', named(tasks.lackStates)],
    ['`leavem/page`', named(tasks.outboundStates)],
    ['`pickm/page`', named(tasks.pickingStates)],
    ['`transportm/page`', named(tasks.shippingStates)],
    ['`differencem/page`', named(tasks.missingStates)],
  ],
)}

## Filters and forms

${table(
  ['Code', 'Path', 'For', 'Rows'],
  [
    ...described('queryd/findListApp', filters),
    ...described('queryd/findQueryList', queries),
    ...described('masterpaneld/findList', forms),
    ...described('masterpaneld/findMasterpaneldList', stockForms),
  ],
)}

## Sent as forms

${list(Object.entries<Operation>(operations).map(([name, { isJSON, method }]) => (isJSON && method === 'POST' ? pathOf(name) : '')))}
`

test('the page of codes says what the app asks for', async () => {
  await expect(page()).toMatchFileSnapshot('../../docs/codes.md')
})

test('the menu of the stand-in, and with it that page, names every right', () => {
  const asked = sources.flatMap(({ text }) => [...text.matchAll(/'sys:(\d+)'/g)].map(([, code = '']) => code))
  const known = [homeCodes, ...menu.flatMap(({ codes, entries }) => [codes, ...entries.map(({ codes }) => codes)])]
  expect(asked.filter((code) => !known.some((rights) => rights.includes(` ${code}`)))).toEqual([])
})
