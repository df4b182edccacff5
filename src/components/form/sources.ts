import { $u, type CallName } from '@/api'
import { everyRow } from '@/api/everyRow'
import type { Descriptor } from '@/api/form'
import { mayGiveRole } from '@/common/role'
import { entriesOf } from '../dictionary'
import { partssalespriceList } from './lists'

/** An entry of a picker row. */
export interface Entry {
  name: string
  [field: string]: any
}
export type Source = (row: Descriptor) => Promise<Entry[] | undefined>

const records = (operation: CallName, params: object) => () => everyRow<Entry>(operation, { size: 999, ...params })
const staff = (position: number) => async () =>
  (await records('getUserPasition', { field: position })())?.map((user) => ({ ...user, name: user.username }))

const customerData = (id: number) => records('CustomerDataChildList', { id })
export const partsData = (id: number) => records('PartsDataChildList', { id })
const typeData = (id: number) => records('RectypeDataChildList', { id })

/** Reads the entries of a picker row, by its field. */
export const sources: Record<string, Source> = {
  mainworker: staff(6),
  subworker: staff(6),
  relasalesman: staff(2),
  itemmenglishname: typeData(1),
  itemstype: typeData(2),
  cclass: typeData(3),
  department: () => entriesOf(8),
  acctype: () => entriesOf(1),
  roles: async () => (await $u.run('shopRoleGetlist'))?.data?.filter(({ name }) => mayGiveRole(name)),
  partssalesprice: async () => partssalespriceList,
  customersource: customerData(1),
  customertype: customerData(2),
  suppliertype: customerData(10),
  itemmattribute1: partsData(11),
  itemmattribute2: partsData(5),
  itemmattribute3: partsData(3),
  itemmattribute4: partsData(2),
  itemmquality: partsData(12),
}

/** The options that the backend has sent with the row. */
export const ownOptions: Source = async ({ fieldValue }) =>
  (fieldValue.options ?? []).map((option) => ({ name: '', ...option }))

export const unitNames = partsData(4)
export const unitGroups: Source = async () =>
  (await everyRow('itemUnitsParentList', { status: 0 }))?.map((group) => ({ ...group, name: group.unitsname }))
export const unitsOf =
  (unitscode: string): Source =>
  async () =>
    (await everyRow('itemUnitsList', { unitscode }))?.map((unit) => ({ ...unit, name: unit.currentunit }))
