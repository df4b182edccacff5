import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import type { OperationName } from '@/api/operations'
import { installComponents } from '@/components/install'
import { takeStep } from '@/lists/steps'
import { Page, pageKey, stack } from '@/runtime/pages'
import { groupOf, newBox } from '@/warehouse/boxes'
import { arrivals, receiving, shelving } from '@/warehouse/inbound'
import { picking } from '@/warehouse/outbound'
import { lifeOf, type TaskKind } from '@/warehouse/tasks'
import { connect } from '../connect.ts'

const lists = import.meta.glob<{ default: object }>('/src/pages/wms{ruku,shouhuo,shangjia,jianhuo}/wms*.vue')

const steps: [folder: string, tasks: TaskKind<any>, status: number][] = [
  ['wmsruku', arrivals, 0],
  ['wmsshouhuo', receiving, 1],
  ['wmsshangjia', shelving, 2],
  ['wmsjianhuo', picking, 1],
]
test.each(steps)(
  'who has worked on a task of another shop finds it in the next list, and it is read again as it was listed: %s',
  async (folder, tasks, status) => {
    const backend = connect()
    backend.signIn('admin')
    const run = vi.mocked($u.run).mockClear()
    const [task] = backend.ask(tasks.operation as OperationName, { comno: '002', status }).records
    const number = task[tasks.keyField]
    const page = new Page(`pages/${folder}/${folder}` as never, { [tasks.keyField]: number, comno: '002' })
    stack.push(page)
    const { default: list } = await lists[`/src/pages/${folder}/${folder}.vue`]!()
    const shown = mount(list, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
    await flushPromises()
    expect(shown.findAll('article').map((card) => card.text().includes(number))).toEqual([true])

    expect(await lifeOf(tasks).read(task)).toMatchObject({ [tasks.keyField]: number })
    const asked = run.mock.calls.filter(([name]) => name === tasks.operation)
    const codes = asked.map(([, sent]) => {
      const { gridCode, conditionCode } = sent as Record<string, string>
      return [gridCode, conditionCode]
    })
    expect(codes.at(-1)).toEqual(codes[0])
  },
)

test('a second tap by habit makes no other box, a later one does', async () => {
  const backend = connect()
  backend.signIn('admin')
  const [consignee] = backend.ask('pickdGetCompnayPage', {}).records
  const boxes = () => backend.ask('packagemGetDetailsList', groupOf(consignee)).length
  const before = boxes()
  const clock = vi.spyOn(Date, 'now')
  for (const [time, made] of [
    [10_000, 1],
    [10_400, 1],
    [11_400, 2],
  ] as const) {
    clock.mockReturnValue(time)
    // The first tap may lead to another page with the same button.
    await takeStep(newBox(consignee), consignee)
    expect(boxes() - before).toBe(made)
  }
})
