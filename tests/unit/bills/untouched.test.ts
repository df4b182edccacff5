import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { $u } from '@/api'
import type { OperationName } from '@/api/operations'
import { is } from '@/common/text'
import { installComponents } from '@/components/install'
import { Page, pageKey, stack } from '@/runtime/pages'
import { stockMove } from '@/stock/documents/move'
import { relocation } from '@/stock/documents/relocation'
import { parts } from '../../../standin/registry.ts'
import { routeOf } from '../../../standin/routes.ts'
import type { Params } from '../../../standin/rows.ts'
import { connect } from '../connect.ts'
import { billDocuments, moneyDocuments } from './definitions.ts'

const pages = import.meta.glob<{ default: object }>('/src/pages/**/*.vue')

/** What is entered and goes on as a draft. Goods that arrive are only taken in. */
const entered = [...billDocuments.filter(({ open }) => !open), ...moneyDocuments]
/** Of the header these send what they name, and of all others everything goes back. */
const naming: unknown[] = [stockMove, relocation, ...moneyDocuments]

/** The stand-in's side of a document. Some share a list, and differ by their code. */
function storedAs(definition: (typeof entered)[number]) {
  const alike = Object.values(parts)
    .flatMap(({ documents = [] }) => documents)
    .filter(
      ({ operations: { list } }) => list && routeOf(list) === routeOf(definition.operations.list as OperationName),
    )
  return (alike.find(({ code }) => 'code' in definition && code === definition.code) ?? alike[0])!
}
/** Where several kinds lie in one table their lists tell them apart. */
function isOf(definition: (typeof entered)[number], { movetype }: Params) {
  const asked: Params = ('asks' in definition && definition.asks?.()) || {}
  return asked.movetype === undefined || is(movetype, asked.movetype)
}

/** All values within a record, by their place. */
const flat = (value: unknown, place = ''): [string, unknown][] =>
  typeof value === 'object' && value
    ? Object.entries(value).flatMap(([name, one]) => flat(one, place ? `${place}.${name}` : name))
    : [[place, value]]
/** Rows get new ids with each save, a purchase names who saved it last, and counts its price as what goods cost untaxed. */
const isOfSave = (place: string) => /(^|\.)(id|operator(name|code)|notaxcostprice)$/.test(place)
const isSame = (one: unknown, other: unknown) =>
  String(one ?? '') === String(other ?? '') || Number(one || 0) === Number(other || 0)
function changes(before: object, after: object) {
  const now = Object.fromEntries(flat(after))
  const changed = flat(before).filter(([place, was]) => !isOfSave(place) && !isSame(was, now[place]))
  return changed.map(([place, was]) => `${place}: ${was} → ${now[place]}`)
}

it.each([
  ['admin', {}],
  ['foreman', {}],
  ['foreman', { tellsAll: true }],
] as const)(
  'nothing but the remark that %s types changes a stored draft, where the backend is %o',
  async (who, backend) => {
    const wrong: Record<string, unknown> = {}
    for (const definition of entered) {
      const { world, session, signIn } = connect(backend)
      const { number, lines, state = ['approval', 0] } = storedAs(definition)
      const path = definition.pages.draft
      const all = world.table(number[1]).filter((bill) => isOf(definition, bill))
      const stored = all.find((bill) => bill[state[0]] === state[1]) ?? all[0]!
      // What a newer backend may add.
      Object.assign(stored, { [state[0]]: state[1], added: 'kept', remarks: '' })
      Object.assign(stored[lines][0], { added: 'kept' })
      const before = structuredClone(stored)
      session.comno = stored.comno
      signIn(who)

      const page = new Page(path, { e: stored, [number[0]]: stored[number[0]] } as never)
      stack.push(page)
      const { default: component } = await pages[`/src/${path}.vue`]!()
      const global = { provide: { [pageKey as symbol]: page }, plugins: [installComponents] }
      const editor = mount(component, { global })
      await flushPromises()
      const remark = editor.findAll('.van-field').find((field) => field.text().startsWith('备注'))!
      await remark.get('input, textarea').setValue('周五前送到')
      const save = editor.findAll('.foot button').find((button) => /草稿|保存/.test(button.text()))!
      await save.trigger('click')
      await vi.waitFor(() => expect(stored.remarks).toBe('周五前送到'), 3000).catch(() => {})

      const sent: Params =
        vi.mocked($u.run).mock.calls.find(([called]) => called === definition.operations.update)?.[1] ?? {}
      const found = [
        ...changes({ ...before, remarks: '周五前送到' }, stored),
        ...(naming.includes(definition) || sent.added ? [] : ['The header was sent in part']),
        ...(sent[lines]?.[0]?.added ? [] : ['The lines were sent in part']),
      ]
      if (found.length) wrong[path] = found
      editor.unmount()
      stack.splice(0)
    }
    expect(wrong).toEqual({})
  },
  120_000,
)
