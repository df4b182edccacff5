import { flushPromises, mount } from '@vue/test-utils'
import { Picker, Popup } from 'vant'
import { expect, test } from 'vitest'
import Pickers, { type Category } from '@/components/pickers.vue'

const none: Category[] = [{ label: '' }]
const filters = [{ label: '机油滤清器' }, { label: '空气滤清器' }]
const engine: Category[] = [{ label: '滤清器', children: filters }, { label: '火花塞' }]
const msg: [Category[], Category[][]] = [
  [{ label: '发动机' }, { label: '其它' }],
  [engine, none],
]

test.each<[number, number[] | undefined, string]>([
  [2, undefined, '滤清器'],
  [2, [0, 1], '火花塞'],
  [2, [1, 0], '其它'],
  [3, undefined, '机油滤清器'],
  [3, [0, 0, 1], '空气滤清器'],
  [3, [0, 1, 0], '火花塞'],
  [3, [1, 0, 0], '其它'],
  [3, [1, 1, 1], '其它'],
])('%i wheels at %j give %s', async (row, places, label) => {
  const sheet = mount(Pickers, { props: { row, msg } })
  await flushPromises()
  const wheels = sheet.findComponent(Picker)
  if (places) await wheels.vm.$emit('update:modelValue', places)
  await flushPromises()
  wheels.vm.$emit('confirm')
  sheet.findComponent(Popup).vm.$emit('closed')
  expect(sheet.emitted()).toMatchObject({ confirm: [[label]] })
})
