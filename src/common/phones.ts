import { storage } from '@/runtime/storage'
import { $config } from './config'

/** Who may see phone numbers in full, and call them. */
export const seesPhones = () =>
  String($config.cache('userItem')?.usertype) === '0' || String(storage.get('userRoleList')?.phone) === '1'

export const shownPhone = (phone?: string | null) => (seesPhones() ? (phone ?? '') : $config.geTel(phone))
