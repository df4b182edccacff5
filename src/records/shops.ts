import type { Switch } from './session'

/** A shop of the firm. Lists don't have all fields. */
export interface ShopRecord {
  id: number | string
  /** Its number. */
  comno: string
  name: string
  shortName?: string
  companyName?: string
  /** 0: in use. */
  active?: Switch
  province?: string
  city?: string
  area?: string
  address?: string
  latitude?: string | number
  longitude?: string | number
  independentSettlement?: Switch
  contactPerson?: string
  contactTelephone?: string
  contactMobile?: string
  usedCarTelephone?: string
  wholeCarTelephone?: string
  serviceTelephone?: string
  insureTelephone?: string
  partTelephone?: string
  /** Names, joined by ",". */
  brand?: string
  labelInfo?: string
  logo?: string
  picture?: string[]
  remark?: string
  introduce?: string
  businessHours?: string
  startbusiness?: string
  endbusiness?: string
  wechatOrder?: string
  wechatScore?: string
  wechatIsShow?: Switch
}
