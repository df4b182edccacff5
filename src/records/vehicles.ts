import type { Reply, Rows } from '@/api/request'
import type { Switch } from './session'

/** A customer's vehicle, as repair shops keep it. */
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
  /** "1": that card has run out. */
  isExpire?: string
  customerStatus?: string
  /** Its owner is known to the messenger, or to the shop's small program there. */
  isWx?: string
  wxopenid?: string
  xcxopenid?: string
  vehsalesname?: string
  vehsalescode?: string
  membercardno?: string
  userole?: Switch
}

declare module '@/api/request' {
  interface Replies {
    appVehicleFastPage: Rows<Vehicle>
    appVehicleGetHeadByRegisterno: Reply<Vehicle | null>
    appVehicleGetVehicleList: Rows<Vehicle>
    customermGetMemberCar: Reply<{ registerNo: string; vehicleCode: string }[] | null>
  }
}
declare module '@/routes' {
  interface Pages {
    /** Links with `index` 4 look for vehicles, too. A `code` was scanned elsewhere, and is looked for at once. */
    'pages/search/search': { query: { index?: number | string; code?: string } }
  }
}
