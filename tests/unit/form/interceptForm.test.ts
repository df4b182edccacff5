import { expect, it } from 'vitest'
import { interceptForm } from '@/api/form'

const complete = (field: string, fieldValue?: object | null, required: number = 0) =>
  interceptForm({ code: 0, msg: '', data: [{ field, name: '名称', required, fieldValue }] }).data[0]

it.each([
  ['itemmattribute4', { type: 'search', initialValue: '' }],
  ['itemmattribute2', { type: 'search2', initialValue: '' }],
  ['detailsignslide', { type: 'uploads', initialValue: [] }],
  ['password', { type: 'special', initialValue: '', isXiugai: false }],
  ['remarks', { type: 'input', initialValue: '' }],
])('gives %s, which comes without a control, the one that suits it', (field, control) => {
  expect(complete(field, null)).toEqual({ field, name: '名称', required: 0, fieldValue: control })
  expect(complete(field).fieldValue).toEqual(control)
})

it.each([
  ['a switch that is off', { type: 'switch', initialValue: '0' }, { type: 'switch', initialValue: false }],
  ['a switch that is on', { type: 'switch', initialValue: '1' }, { type: 'switch', initialValue: true }],
  ['a switch without a value', { type: 'switch' }, { type: 'switch', initialValue: true }],
  ['an empty switch', { type: 'switch', initialValue: null }, { type: 'switch', initialValue: true }],
  ['a text of another record', { type: 'input', initialValue: 'x' }, { type: 'input', initialValue: '' }],
  ['a figure', { type: 'inputNumber', initialValue: 5 }, { type: 'inputNumber', initialValue: 5 }],
  [
    'pictures of another record',
    { type: 'uploads', initialValue: [{ url: 'a' }], options: [] },
    { type: 'uploads', initialValue: [], initialValue2: [] },
  ],
])('starts with %s', (_what, sent, control) => {
  expect(complete('field', sent).fieldValue).toEqual(control)
})

it('always asks for a phone number and a password that have a control', () => {
  expect(complete('handphone', { type: 'phonenumber', initialValue: '138' })).toMatchObject({
    required: 1,
    fieldValue: { initialValue: '' },
  })
  expect(complete('password', { type: 'password' })).toMatchObject({ required: 1, fieldValue: { type: 'special' } })
})

it('leaves refusals as they are', () => {
  const refusal = { code: -13, msg: '无权限', data: [{ field: 'a', fieldValue: null }] }
  expect(interceptForm(refusal)).toEqual({ code: -13, msg: '无权限', data: [{ field: 'a', fieldValue: null }] })
})
