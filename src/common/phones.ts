import { storage } from '@/runtime/storage'
import { $config } from './config'
import { isAdmin } from './role'
import { is, type Told, textOf } from './text'

/** Who may see phone numbers in full, and call them. */
export const seesPhones = () => isAdmin() || is(storage.get('userRoleList')?.phone, 1)

export const shownPhone = (phone?: Told) => (seesPhones() ? textOf(phone) : $config.geTel(phone))

/** A mobile number of the mainland, to which messages can be sent. */
export const isMobile = (phone: string) => /^1[3-9]\d{9}$/.test(phone.trim())
