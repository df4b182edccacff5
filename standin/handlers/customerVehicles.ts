import type { Handlers } from '../call.ts'
import { brandPicture } from '../catalogue/pictures.ts'
import type { Past } from '../past.ts'
import { holds, narrow, type Params, paged } from '../rows.ts'
import type { World } from '../world.ts'

const search = holds('registerno', 'vin', 'customername', 'driverhandphone', 'cmodel')
const pictured = (origin: string) => (vehicle: Params) => ({
  ...vehicle,
  brandImg: brandPicture(origin.replace(/api$/, 'gateway'), vehicle.brand),
})
function find(params: Params, { world, origin }: { world: World; origin: string }) {
  const asked = { word: params.querykey ?? params.queryKey }
  return paged(narrow(world.table('customerVehicles'), asked, { word: search }).map(pictured(origin)), params)
}

/** The vehicles of customers, for firms that also repair. */
export const handlers: Handlers = {
  appVehicleFastPage: find,
  appVehicleGetVehicleList: find,
  appVehicleGetHeadByRegisterno: ({ registerno }, { world, origin }) => {
    const vehicle = world.table('customerVehicles').find((one) => one.registerno === registerno)
    if (!vehicle) return null
    const { brand, vehicleattr1, cmodel } = vehicle
    return { ...pictured(origin)(vehicle), cmodel: `${brand}${vehicleattr1} ${cmodel}` }
  },
  customermGetMemberCar: ({ membercardno }, { world }) =>
    world
      .table('customerVehicles')
      .filter((vehicle) => vehicle.membercardno === membercardno)
      .map(({ registerno, vehiclecode }) => ({ registerNo: registerno, vehicleCode: vehiclecode })),
}

export function seed({ world, firm: { customers } }: Past) {
  for (const [place, { customercode, customername, handphone }] of customers.slice(0, 24).entries())
    world.table('customerVehicles').push({
      vehiclecode: `C${1000 + place}`,
      registerno: `粤A${12345 + place * 37}`,
      vin: `LSVAA4180E2${String(100_000 + place)}`,
      brand: '凌川',
      vehicleattr1: 'T3',
      productyear: String(2014 + (place % 9)),
      cmodel: '1.6L',
      customertype: 1 + (place % 5),
      customercode,
      customername,
      driverhandphone: handphone,
      wxopenid: place % 2 ? 'known' : '',
      isWx: place % 2 ? '1' : '0',
      oilCard: place % 3 ? '' : '92号油卡',
      isExpire: place % 2 ? '1' : '0',
      customerStatus: place % 5 ? '' : '半年未到店',
      membercardno: place % 4 ? '' : `VIP${place % 8}`,
      userole: place % 8 ? 0 : 2,
    })
}
