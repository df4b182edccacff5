import type { Switch } from './session'

/** A customer's vehicle, at a repair shop. */
export interface Vehicle {
  vehiclecode: string
  /** Plate number. */
  registerno: string
  vin?: string
  brand?: string
  vehicleattr1?: string
  productyear?: string
  cmodel?: string
  brandImg?: string
  customertype?: number | string
  customercode?: string
  customername?: string
  driverhandphone?: string
  oilCard?: string
  /** "1": the card has expired. */
  isExpire?: string
  customerStatus?: string
  /** The ids of its owner in the messenger, and in the shop's mini program there. */
  isWx?: string
  wxopenid?: string
  xcxopenid?: string
  vehsalesname?: string
  vehsalescode?: string
  membercardno?: string
  userole?: Switch
}
