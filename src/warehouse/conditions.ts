import { choice, dateKeys, type FilterRow, queriedShopTicks, warehouse } from '@/components/filter/rows'
import type { FilterRules } from '@/lists/rowsToFilter'
import type { State } from '@/lists/states'

export const typed = (field: string, name: string, placeholder = `请填写${name}`): FilterRow => ({
  field,
  name,
  placeholder,
})
export const days = (field = 'docdate', name = '单据日期'): FilterRow => ({
  field,
  name,
  picker: 'days',
  keys: dateKeys(field),
})
export const state = (states: readonly State[], field = 'status'): FilterRow => ({
  field,
  name: '状态',
  ...choice(states.map(({ name, value = '' }) => [name, value] as const)),
})
export const place = (field = 'locations'): FilterRow => ({ field, name: '仓库', picker: warehouse })
export const shops: FilterRow = {
  field: 'comnos',
  name: '店号',
  picker: { ...queriedShopTicks, unticks: true },
  placeholder: '请选择门店',
}

/** Chosen shops replace the user's own. */
export const rules: FilterRules = { comnos: ({ comno }) => (comno ? { comnos: comno, comno } : {}) }
