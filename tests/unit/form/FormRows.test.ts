import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import FormRows from '@/components/FormRows.vue'
import { type FormRow, refusal } from '@/components/form/rows'
import { installComponents } from '@/components/install'
import { Page, pageKey } from '@/runtime/pages'
import { storage } from '@/runtime/storage'

interface Delivery {
  linkman: string
  handphone: string
  fee: string
  isdefault: number
  carrier?: string
}
const rows: FormRow<Delivery>[] = [
  { label: '联系人', field: 'linkman', needed: '请填写联系人' },
  { label: '手机号', field: 'handphone', kind: 'tel' },
  { label: '运费', field: 'fee', kind: 'figure', wrong: ({ fee }) => (Number(fee) > 100 ? '运费不能超过100' : '') },
  { label: '默认', field: 'isdefault', kind: 'switch' },
  { label: '物流', field: 'carrier', needed: true, pick: async () => ({ carrier: '顺达物流', fee: '12' }) },
]
function open(fields: Partial<Delivery> = {}, props = {}, page = new Page('pages/outbound/addSite/addSite', {})) {
  const record = reactive<Delivery>({ linkman: '', handphone: '', fee: '', isdefault: 0, ...fields })
  const form = mount(FormRows<Delivery>, {
    props: { rows, record, onChange: (fields: Partial<Delivery>) => Object.assign(record, fields), ...props },
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  const entries = () => form.findAll<HTMLInputElement>('input, textarea')
  const type = async (place: number, text: string) => {
    const entry = entries()[place]!
    await entry.setValue(text)
    await entry.trigger('blur')
  }
  return { record, form, entries, type }
}

test('keeps plain figures, and what a choice brings along', async () => {
  const { record, form, type } = open()
  await type(1, '１３９ ００００１１１１')
  await type(2, '１２．５ ')
  await form.get('[role=switch]').trigger('click')
  expect(record).toMatchObject({ handphone: '13900001111', fee: '12.5', isdefault: 1 })
  await form.findAll('.van-field').pop()!.trigger('click')
  await Promise.resolve()
  expect(record).toMatchObject({ carrier: '顺达物流', fee: '12' })
})

test('a figure shows no more decimals than it needs, and is typed with as many as one likes', async () => {
  const { record, entries, type } = open({ fee: '24.3600' })
  const shown = () => entries()[2]!.element.value
  expect([shown(), record.fee]).toEqual(['24.36', '24.3600'])
  await type(2, '12.500')
  expect(shown()).toBe('12.500')
})

test('a number that the user may not see is masked, stays what it is, and can’t be typed over', async () => {
  storage.set('userRoleList', { phone: '0' })
  const { record, form, entries, type } = open({ handphone: '13900001111' })
  const entry = entries()[1]!
  expect([entry.element.value, entry.element.readOnly]).toEqual(['139****1111', true])
  await entry.trigger('blur')
  expect(record.handphone).toBe('13900001111')
  // A wrong one can be replaced as a whole.
  await form.get('[aria-label^=重新输入]').trigger('click')
  await type(1, '13900003333')
  expect(record.handphone).toBe('13900003333')
  // The own typing shows, also on the page that comes back after the app was loaded again.
  const page = new Page('pages/outbound/addSite/addSite', {})
  const other = open({}, {}, page)
  await other.type(1, '13900002222')
  for (const { entries } of [other, open({ handphone: '13900002222' }, {}, page)])
    expect(entries()[1]!.element.value).toBe('13900002222')
  await type(0, '林可')
  expect(record.linkman).toBe('林可')
})

test('tells what is wrong once it was typed, and what is missing before it is sent', async () => {
  const { record, form, type } = open()
  expect(form.text()).not.toContain('请填写联系人')
  await type(2, '120')
  expect(form.text()).toContain('运费不能超过100')
  expect(refusal(rows, record)).toBe('请填写联系人')
  expect(refusal(rows, { ...record, linkman: '林可', fee: '' })).toBe('请选择物流')
  await form.setProps({ checked: true })
  expect(form.text()).toContain('请填写联系人')
})

test('a record that is only read offers nothing to change', async () => {
  const { record, form, entries } = open({ isdefault: 1 }, { readonly: true })
  await form.get('[role=switch]').trigger('click')
  await form.findAll('.van-field').pop()!.trigger('click')
  expect(entries().every(({ element }) => element.readOnly)).toBe(true)
  expect(record).toMatchObject({ isdefault: 1, fee: '' })
})

test('cuts nothing that is stored, however little can be typed', async () => {
  const long = '急'.repeat(12)
  const limited = [{ ...rows[0]!, most: 10 }]
  const { record, type } = open({ linkman: long }, { rows: limited })
  expect(record.linkman).toBe(long)
  await type(0, `${long}急`)
  expect(record.linkman).toBe(long)
  await type(0, '')
  await type(0, long)
  expect(record.linkman).toHaveLength(10)
})

test.each([
  ['one', '后门进\n找老王\n', '后门进 找老王'],
  ['those that it had', '后门进\n找老王验货', '后门进\n找老王验货', '后门进\n找老王'],
])('a text of one paragraph keeps %s when lines are pasted', async (_what, pasted, kept, stored = '') => {
  const { record, type } = open({ linkman: stored })
  await type(0, pasted)
  expect(record.linkman).toBe(kept)
})
