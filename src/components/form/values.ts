import type { Descriptor } from '@/api/form'
import { shopCodes, write } from './descriptors'

/** Between a record and the descriptors of its form. */
type RecordData = Record<string, any>

const known = (value: unknown) => (value === undefined || value === null || value === 'null' ? '' : value)
const isOn = (value: unknown) => value === true || value === 'true' || Number(value) === 1
const pictures = (list: unknown) =>
  (Array.isArray(list) ? list : list ? [list] : []).map((picture) =>
    typeof picture === 'string' ? { url: picture } : picture,
  )

/** Writes what a record holds into its row, whatever the row's kind. */
export function fillField(row: Descriptor, record: RecordData, apart = false) {
  const { field, fieldValue } = row
  const value = known(record[field])
  switch (fieldValue.type) {
    case 'switch':
      return write(row, { initialValue: isOn(value) })
    case 'radio':
      return write(row, {
        initialValue: fieldValue.options?.find((option) => String(option.value) === String(value))?.value ?? value,
      })
    case 'address': {
      const { province = '', city = '', area = '', address = '' } = record
      return write(row, { province, city, area, address, initialValues: [province, city, area].map(known).join('') })
    }
    case 'upload':
      return write(row, { initialValue: pictures(value) })
    case 'uploads':
      return write(row, apart ? { initialValue2: pictures(value) } : { initialValue: pictures(value) })
    case 'nativeplace':
      return write(row, { initialValue: value, initialValues: String(value) })
    case 'special':
      if (field === 'password') write(row, { isXiugai: true })
      if (field === 'customertaglist')
        write(row, { customertaglist: (record[field] ?? []).map((tag: object) => ({ ...tag })) })
      return
    default:
      write(row, { initialValue: value })
  }
}

/** What a form's rows make of a record; of a field that stands twice the later one counts. */
export function collectFields(rows: Descriptor[]) {
  const record: RecordData = {}
  for (const row of rows) {
    const { field, fieldValue } = row
    const { type, initialValue, initialValue2, initialValues } = fieldValue
    const urls = (list: unknown) => pictures(list).map(({ url }) => url)
    if (type === 'upload') record[field] = urls(initialValue)[0] ?? ''
    else if (type === 'uploads') record[field] = urls(initialValue2 ?? initialValue)
    else if (type === 'nativeplace') record[field] = String(known(initialValues))
    else if (field === 'customertaglist') record[field] = fieldValue.customertaglist ?? []
    else if (field === 'comnocode') record[field] = shopCodes(row)
    else if (type === 'address') {
      for (const part of ['province', 'city', 'area', 'address'] as const) record[part] = fieldValue[part] ?? ''
    } else record[field] = String(known(initialValue))
  }
  return record
}
