import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import ParameterRow from '@/home/ParameterRow.vue'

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
