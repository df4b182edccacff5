import { storage } from '@/runtime/storage'
import { $config } from './config'
import { type Told, textOf } from './text'

/** Who may see phone numbers in full, and call them. */
export const seesPhones = () =>
  String($config.cache('userItem')?.usertype) === '0' || String(storage.get('userRoleList')?.phone) === '1'

export const shownPhone = (phone?: Told) => (seesPhones() ? textOf(phone) : $config.geTel(phone))
