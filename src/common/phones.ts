import { storage } from '@/runtime/storage'
import { $config } from './config'
import { isAdmin } from './role'
import { is, type TextLike, textOf } from './text'

/** Whether the user may see phone numbers in full, and call them. */
export const seesPhones = () => isAdmin() || is(storage.get('userRoleList')?.phone, 1)

export const shownPhone = (phone?: TextLike) => (seesPhones() ? textOf(phone) : $config.geTel(phone))

/** Whether it is a Chinese mobile number, to which text messages can be sent. */
export const isMobile = (phone: string) => /^1[3-9]\d{9}$/.test(phone.trim())
