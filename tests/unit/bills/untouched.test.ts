import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { $u } from '@/api'
import { installComponents } from '@/components/install'
import type { RoutePath } from '@/routes'
import { Page, pageKey, stack } from '@/runtime/pages'
import { parts } from '../../../standin/registry.ts'
import type { Params } from '../../../standin/rows.ts'
import { connect } from '../connect.ts'

const documents = Object.values(parts).flatMap(({ documents = [] }) => documents)
const pages = import.meta.glob<{ default: object }>('/src/pages/**/*.vue')

/**
 * Drafts of each document, by what its numbers begin with, and the page where they are entered. With `names` it says
 * field by field what is sent of the header, otherwise all of it goes back.
 */
const drafts: [name: string, prefix: string, path: RoutePath, more?: { names?: true; is?: Params }][] = [
  ['sale', 'XS', 'pages/outbound/index/index'],
  ['sales return', 'XT', 'pages/capacity/outReturn/outReturn'],
  ['quotation', 'BJ', 'pages/capacity/offer/offer'],
  ['purchase', 'RK', 'pages/storage/index/index'],
  ['purchase return', 'CT', 'pages/capacity/return/return'],
  ['transfer that leaves', 'DC', 'pages/outbound/index/diaobo'],
  ['transfer that arrives', 'DR', 'pages/storage/index/diaobo'],
  ['stock-take', 'PD', 'pages/capacity/checkInventory/checkInventory'],
  ['price adjustment', 'TJ', 'pages/capacity/adjustPrice/adjustPrice'],
  ['re-valuation', 'YK', 'pages/capacity/profit/profit'],
  ['stock move', 'YW', 'pages/capacity/moveInventory/moveInventory', { names: true, is: { movetype: 2 } }],
  ['relocation', 'YW', 'pages/wmsyiku/wmsyiku', { names: true, is: { movetype: 3 } }],
  ['replenishment', 'YC', 'pages/wmsbuhuo/wmsbuhuo', { is: { movetype: 0 } }],
  ['return from the cloud', 'YC', 'pages/wmshuiku/wmshuiku', { is: { movetype: 1 } }],
  ['count in the cloud', 'YP', 'pages/wmspandian/wmspandian'],
  ['price adjustment in the cloud', 'YT', 'pages/wmstiaojiao/wmstiaojiao'],
  ['other income', 'SR', 'pages/capacity/otherIncome/otherIncome', { names: true }],
  ['other expense', 'ZC', 'pages/capacity/otheRexpend/otheRexpend', { names: true }],
  ['expense claim', 'BX', 'pages/capacity/apply/apply', { names: true }],
]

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
    for (const [name, prefix, path, { names, is = {} } = {}] of drafts) {
      const { world, session, signIn } = connect(backend)
      const { number, lines, state = ['approval', 0], operations } = documents.find((one) => one.number[1] === prefix)!
      const isMeant = (bill: Params) => Object.entries(is).every(([field, value]) => bill[field] === value)
      const all = world.table(prefix).filter(isMeant)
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

      const sent: Params = vi.mocked($u.run).mock.calls.find(([called]) => called === operations.update)?.[1] ?? {}
      const found = [
        ...changes({ ...before, remarks: '周五前送到' }, stored),
        ...(names || sent.added ? [] : ['The header was sent in part']),
        ...(sent[lines]?.[0]?.added ? [] : ['The lines were sent in part']),
      ]
      if (found.length) wrong[name] = found
      editor.unmount()
      stack.splice(0)
    }
    expect(wrong).toEqual({})
  },
  120_000,
)
