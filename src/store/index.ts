import { defineStore } from 'pinia'
import { computed, reactive, ref, toRefs, watch } from 'vue'
import type { EpcItem, UserInfo } from '@/api/host'
import type { Car } from '@/records/cars'
import type { Shop } from '@/records/session'
import { readSystem } from '@/runtime/device/phone'
import { type Stored, type StoredName, storage } from '@/runtime/storage'
import { type CartLine, localCart } from './cart'
import { permissionState } from './permissions'
import { type Theme, themes, wear } from './theme'

export type { EpcItem, Shop, UserInfo }

export const noVehicle: Car = {
  vin: '',
  modelName: '',
  logo: '',
  levelId: '',
  vehicleConfig: '',
  brand: '',
  year: '',
  emissionStandard: '',
  series: '',
}

interface LocalOrder {
  numbers: string
  shop: string
  /** "1" to be paid, "2" paid. */
  stauts: string
  totalQt: number
  totalPcik: number
  orderList: Record<string, unknown>[]
}

type Goods = { id: string | number } & Record<string, unknown>

const browseLimit = 100

const isFilled = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value !== null && value !== undefined && value !== ''

const defaults = () => ({
  sysinfo: readSystem(),
  isRootShop: false,
  /** Place of the floating button. */
  movableX: 310,
  movableY: 350,
  isShop: true,
  ...(themes[storage.get('colorIndexId') ?? 0] ?? themes[0]!),
  tabbarList: [] as unknown[],
  authPopShow: false,
  NetworkConnected: true,
  NetworkType: 'none',
  ShopList: [] as Shop[],
  /** Login token, empty when signed out. */
  Token: '',
  EpcItem: null as EpcItem | null,
  UserInfo: {} as UserInfo,
  /** Who was signed in when the login expired, until somebody signs in again. */
  expired: null as UserInfo | null,
  Appid: '',
  /** Without it an expired login can't be refreshed. */
  Openid: '',
  Sessionkey: '',
  WxUserInfo: {} as Record<string, unknown>,
  ImagePath: import.meta.env.VITE_IMAGE_PATH ?? '',
  location: null as { latitude: number; longitude: number } | null,
  cid: '' as string | number,
  /** True while the soft keyboard is open; pages hide their bottom bar then. */
  WindowResize: false,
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
  /** Goods on their way to the order page. */
  caigouGoods: null as unknown,
})

/** Values that outlive the app: kept in storage under their own name, and read from there while the store has none. */
const mirrored = () => ({
  vehicle: { ...noVehicle },
  vehicle1: { ...noVehicle },
  vehicle2: { ...noVehicle },
  conserve: null as unknown,
  specific: null as unknown,
  sysPermissions: null as string | null,
  addShopping: [] as CartLine[],
  orderList: [] as LocalOrder[],
  captchaNum: 0 as number,
  goodsBrowse: [] as Goods[],
  /** Their numbers. */
  collectBrowse: [] as (string | number)[],
  wmsShow: null as string | number | null,
})
type Mirrored = ReturnType<typeof mirrored>

declare module '@/runtime/storage' {
  interface Stored extends Mirrored {
    Appid: string
    Openid: string
    Sessionkey: string
    WxUserInfo: Record<string, unknown>
    ImagePath: string
    primaryRGB: string
    colorIndexId: number
    merchantInfo: Record<string, unknown>
    shopInfo: Pick<Shop, 'name' | 'comno'>
  }
}

/** The one global store. Its setters also write what must survive a restart to the device's storage. */
export const useStore = defineStore('app', () => {
  const state = reactive(defaults())
  const kept = reactive(mirrored()) as Mirrored
  watch([() => state.primaryRGB, () => state.primaryRGB2], () => wear(state), { immediate: true })

  const set =
    <Key extends keyof typeof state>(key: Key) =>
    (value: (typeof state)[Key]) => {
      state[key] = value
    }
  const setStored =
    <Key extends keyof typeof state & StoredName>(key: Key) =>
    (value: (typeof state)[Key] & Stored[Key]) => {
      state[key] = value
      storage.set(key, value)
    }
  const keep =
    <Key extends keyof Mirrored>(key: Key) =>
    (value: Mirrored[Key]) => {
      kept[key] = value
      storage.set(key, value as Stored[Key])
    }

  const has = (key: keyof Mirrored) =>
    key.startsWith('vehicle') ? (kept[key] as Car).modelName !== '' : isFilled(kept[key]) && kept[key] !== 0
  /** The store's value, else the stored one, else the default. */
  const read = <Key extends keyof Mirrored>(key: Key) =>
    computed(() => (has(key) ? kept[key] : (storage.get(key) ?? kept[key])))
  const getters = {
    vehicle: read('vehicle'),
    vehicle1: read('vehicle1'),
    vehicle2: read('vehicle2'),
    conserve: read('conserve'),
    specific: read('specific'),
    tabs: read('sysPermissions'),
    addShopping: read('addShopping'),
    orderList: read('orderList'),
    captchaNum: read('captchaNum'),
    goodsBrowse: read('goodsBrowse'),
    collectBrowse: read('collectBrowse'),
    getWmsShow: computed(() => Number(read('wmsShow').value ?? 0)),
    getCaigouGoods: computed(() => state.caigouGoods),
  }

  const orders = () => storage.get('orderList') ?? []
  const setOrders = keep('orderList')
  const sum = (lines: Record<string, unknown>[], field: string) =>
    lines.reduce((total, line) => total + (Number(line[field]) || 0), 0)

  return {
    ...toRefs(state),
    ...permissionState(),
    ...getters,
    ...localCart(() => storage.get('addShopping') ?? [], keep('addShopping')),

    setLocation: set('location'),
    setItemViv: set('itemViv'),
    setCatesList: set('CatesList'),
    setCartCount: set('cartCount'),
    setIsRootShop: set('isRootShop'),
    setMovableX: set('movableX'),
    setMovableY: set('movableY'),
    setIsShop: set('isShop'),
    setTabbarList: set('tabbarList'),
    setNetworkConnected: set('NetworkConnected'),
    setNetworkType: set('NetworkType'),
    setCid: set('cid'),
    setDomain: set('GlobalDomain'),
    setWindowResize: set('WindowResize'),
    setCaigouGoods: set('caigouGoods'),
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

    setToken: setStored('Token'),
    setUserInfo: setStored('UserInfo'),
    setShopList: setStored('ShopList'),
    setEpcItem: setStored('EpcItem'),
    setAppid: setStored('Appid'),
    setOpenid: setStored('Openid'),
    setSessionkey: setStored('Sessionkey'),
    setWxUserInfo: setStored('WxUserInfo'),
    setImagePath: setStored('ImagePath'),
    setThemeColor: (theme: Theme) => {
      setStored('colorIndexId')(theme.colorIndexId)
      setStored('primaryRGB')(theme.primaryRGB)
      state.primaryRGB2 = theme.primaryRGB2
    },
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

    setVehicle: keep('vehicle'),
    setVehicle1: keep('vehicle1'),
    setVehicle2: keep('vehicle2'),
    setConserve: keep('conserve'),
    setSpecific: keep('specific'),
    /** The user's permission codes, as a JSON list. */
    setTabs: keep('sysPermissions'),
    setCaptchaNum: keep('captchaNum'),
    setCollectBrowse: keep('collectBrowse'),
    setwmsShow: keep('wmsShow'),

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

    /** The latest first, each goods once. */
    setGoodsBrowse: (goods: Goods) => {
      const others = getters.goodsBrowse.value.filter(({ id }) => String(id) !== String(goods.id))
      keep('goodsBrowse')([goods, ...others].slice(0, browseLimit))
    },

    vuexLogout: () => {
      state.expired = null
      setStored('Token')('')
      setStored('UserInfo')({})
      setStored('ShopList')([])
    },
    /** Forgets everything that belongs to a user; what the device itself reports stays. */
    reset: () => {
      const { NetworkConnected, NetworkType, WindowResize } = state
      Object.assign(state, defaults(), { NetworkConnected, NetworkType, WindowResize })
      Object.assign(kept, mirrored())
    },
  }
})

export type Store = ReturnType<typeof useStore>

/** The connected printer. */
export const useBluetooth = defineStore('Bluetooth', () => {
  const BLEInformation = ref({
    deviceId: '',
    name: '',
    notifyServiceId: '',
    notifyCharaterId: '',
    writeServiceId: '',
    writeCharaterId: '',
    readServiceId: '',
    readCharaterId: '',
  })
  return {
    BLEInformation,
    BLEInformationSet: (printer: typeof BLEInformation.value) => {
      BLEInformation.value = printer
    },
  }
})
