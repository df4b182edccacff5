import { type ShallowUnwrapRef, toRefs } from 'vue'
import type { PermissionName } from '@/runtime/device/permissions'
import { isIos, openAppSettings, readSystem } from '@/runtime/device/phone'
import { storage } from '@/runtime/storage'
import { noVehicle, type Shop, type Store, useStore as useOwn } from '@/store'
import { explained, mapping, nativeObjView } from '@/store/permissions'
import { storeValues } from '@/store/values'
import { type CartLine, localCart } from './cart'

interface LocalOrder {
  numbers: string
  shop: string
  /** "1" to be paid, "2" paid. */
  stauts: string
  totalQt: number
  totalPcik: number
  orderList: Record<string, unknown>[]
}

const defaults = () => ({
  sysinfo: readSystem(),
  isRootShop: false,
  /** Position of the floating button. */
  movableX: 310,
  movableY: 350,
  isShop: true,
  tabbarList: [] as unknown[],
  authPopShow: false,
  Sessionkey: '',
  WxUserInfo: {} as Record<string, unknown>,
  ImagePath: import.meta.env.VITE_IMAGE_PATH ?? '',
  location: null as { latitude: number; longitude: number } | null,
  cid: '' as string | number,
  GlobalDomain: '',
  merchantName: '',
  merchantInfo: {} as Record<string, unknown>,
  comnoName: '',
  comno: '',
  shopInfo: { name: '', comno: '' } as Pick<Shop, 'name' | 'comno'>,
  CatesList: [] as unknown[],
  cartCount: 0,
  brandList: [] as unknown[],
  itemViv: '' as unknown,
})
const mirrored = () => ({
  vehicle2: { ...noVehicle },
  conserve: null as unknown,
  specific: null as unknown,
  addShopping: [] as CartLine[],
  orderList: [] as LocalOrder[],
})
type Mirrored = ReturnType<typeof mirrored>

declare module '@/runtime/storage' {
  interface Stored extends Mirrored {
    Sessionkey: string
    WxUserInfo: Record<string, unknown>
    ImagePath: string
    merchantInfo: Record<string, unknown>
    shopInfo: Pick<Shop, 'name' | 'comno'>
  }
}

const sum = (lines: Record<string, unknown>[], field: string) =>
  lines.reduce((total, line) => total + (Number(line[field]) || 0), 0)

function furtherValues(own: Store) {
  const { state, set, setStored, keep, read, forget } = storeValues(defaults, mirrored)
  own.$onAction(({ name, after }) => {
    if (name === 'reset') after(forget)
  })
  const orders = () => storage.get('orderList') ?? []
  const setOrders = keep('orderList')
  const explain = (name: PermissionName) => (value: boolean) => {
    explained[name] = value
  }

  return {
    ...toRefs(state),
    vehicle2: read('vehicle2'),
    conserve: read('conserve'),
    specific: read('specific'),
    addShopping: read('addShopping'),
    orderList: read('orderList'),

    setLocation: set('location'),
    setItemViv: set('itemViv'),
    setCatesList: set('CatesList'),
    setCartCount: set('cartCount'),
    setIsRootShop: set('isRootShop'),
    setMovableX: set('movableX'),
    setMovableY: set('movableY'),
    setIsShop: set('isShop'),
    setTabbarList: set('tabbarList'),
    setCid: set('cid'),
    setDomain: set('GlobalDomain'),
    setBrandInfo: (list?: unknown[]) => {
      state.brandList = list ?? []
    },
    changeIsShop: () => {
      state.isShop = !state.isShop
    },
    authPopOpen: () => {
      state.authPopShow = true
    },
    authPopClose: () => {
      state.authPopShow = false
    },

    setAppid: (appid: string) => {
      own.Appid = appid
      storage.set('Appid', appid)
    },
    setSessionkey: setStored('Sessionkey'),
    setWxUserInfo: setStored('WxUserInfo'),
    setImagePath: setStored('ImagePath'),
    setMerchantInfo: (merchant: { cid: string | number; name: string } & Record<string, unknown>) => {
      state.cid = merchant.cid
      state.merchantName = merchant.name
      storage.set('merchantInfo', merchant)
    },
    setShopInfo: (shop: Pick<Shop, 'name' | 'comno'>) => {
      state.comnoName = shop.name
      state.comno = shop.comno
      setStored('shopInfo')(shop)
    },

    setVehicle2: keep('vehicle2'),
    setConserve: keep('conserve'),
    setSpecific: keep('specific'),
    ...localCart(() => storage.get('addShopping') ?? [], keep('addShopping')),
    setOrderList: ({ numbers, list }: { numbers: string | number; list: Record<string, unknown>[] }) =>
      setOrders([
        {
          numbers: String(numbers),
          shop: 'Velmora自营店',
          stauts: '1',
          totalQt: sum(list, 'qt'),
          totalPcik: sum(list, 'pick'),
          orderList: list,
        },
        ...orders(),
      ]),
    setOrderListRemode: (numbers: string) => setOrders(orders().filter((order) => order.numbers !== String(numbers))),
    setAddPay: (numbers: string) =>
      setOrders(orders().map((order) => (order.numbers === String(numbers) ? { ...order, stauts: '2' } : order))),

    ...toRefs(explained),
    isIos,
    mapping,
    SET_WRITE_EXTERNAL_STORAGE: explain('WRITE_EXTERNAL_STORAGE'),
    SET_READ_EXTERNAL_STORAGE: explain('READ_EXTERNAL_STORAGE'),
    SET_CAMERA: explain('CAMERA'),
    SET_CALL_PHONE: explain('CALL_PHONE'),
    SET_BLUETOOTH_CONNECT: explain('BLUETOOTH_CONNECT'),
    nativeObjView,
    gotoAppPermissionSetting: openAppSettings,
  }
}
type Further = ShallowUnwrapRef<ReturnType<typeof furtherValues>>

/** The store of the app, with further values and setters for pages of other apps. */
export function useStore() {
  const own = useOwn()
  if (!('sysinfo' in own)) Object.assign(own, furtherValues(own))
  return own as Store & Further
}
