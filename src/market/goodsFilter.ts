import { choice, type FilterRow } from '@/components/filter/rows'
import { openPage } from '@/runtime/pages'
import { chooseClass } from './classes'
import { labelFields, labelNames, labelsOf } from './labels'

/** By which goods of one's own can be found. */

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
  picker(row) {
    const take = ({ data }: { data: string }) => {
      row.fieldValue = data
    }
    openPage('pages/order/entrepot', { typeItem: 1 }, { entrepotCode: take })
  },
})
export const labelRows = (): FilterRow[] =>
  labelFields.map((field) => ({
    field,
    name: labelNames[field],
    ...choice(labelsOf(field).map((label) => [label, label])),
  }))
