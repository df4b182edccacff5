import { choice, type FilterRow } from '@/components/filter/rows'
import { chooseBin } from './chooseBin'
import { chooseClass } from './classes'
import { labelFields, labelNames, labelsOf } from './labels'

export const classRow = (): FilterRow => ({
  field: 'classifyCode',
  name: '分类',
  async picker(row) {
    const chosen = await chooseClass()
    if (chosen) Object.assign(row, { fieldValue: chosen.text, code: chosen.classifyCode })
  },
})
export const binRow = (): FilterRow => ({
  field: 'bin',
  name: '库位',
  async picker(row) {
    row.fieldValue = (await chooseBin()).data
  },
})
export const labelRows = (): FilterRow[] =>
  labelFields.map((field) => ({
    field,
    name: labelNames[field],
    ...choice(labelsOf(field).map((label) => [label, label])),
  }))
