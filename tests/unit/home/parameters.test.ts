import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import ParameterRow from '@/home/ParameterRow.vue'
import { useParameters } from '@/home/useParameters'

test('of several choices some, none or all are kept, and each by its whole value', async () => {
  const options = ['1', '11', '2'].map((value) => ({ name: `选项${value}`, value }))
  const fieldValue = { type: 'checkbox', options }
  const parameter = { paramName: 'kinds', shortDesc: '单据提醒', defaultValue: '1,11,2', fieldValue }
  const row = mount(ParameterRow, { props: { parameter, value: '11' } })
  const ticked = () => row.findAll('[role=checkbox]').map((box) => box.attributes('aria-checked') === 'true')
  async function tap(place: number) {
    await row.findAll('.van-checkbox')[place]?.trigger('click')
    const value = row.emitted<[string]>('change')?.at(-1)?.[0]
    await row.setProps({ value })
    return value
  }
  expect(ticked()).toEqual([false, false, true, false])
  expect(await tap(1)).toBe('11,1')
  expect(await tap(3)).toBe('1,11,2')
  expect(ticked()).toEqual([true, true, true, true])
  expect(await tap(2)).toBe('1,2')
  expect(await tap(0)).toBe('1,11,2')
  expect(await tap(0)).toBe('')
})

test('a group for which the backend has no parameters leaves the others to be set', async () => {
  const parameter = { paramName: 'kinds', shortDesc: '单据提醒' }
  vi.spyOn($u, 'run').mockImplementation(async (name, params) => {
    if (name === 'systemGroupList') return { code: 0, msg: '', data: [{ name: '销售' }, { name: '其他' }] as any }
    return (params as { groupId: number }).groupId === 1 ? { code: 0, msg: '', data: [parameter] as any } : undefined
  })
  const { groups, state, load } = useParameters()
  await load()
  expect(state.value).toBe('ready')
  expect(groups.value.map(({ parameters }) => parameters)).toEqual([[parameter], []])
})
