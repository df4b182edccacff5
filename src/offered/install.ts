import type { App } from 'vue'
import { $api, apiGo } from '@/api/gateway'
import { $config } from './config'
import { $count } from './count'
import { $message } from './message'
import { useStore } from './store'
import { $T } from './tool'

const session = [
  'Token',
  'UserInfo',
  'ShopList',
  'cid',
  'shopInfo',
  'comnoName',
  'merchantName',
  'merchantInfo',
] as const
const messenger = ['Appid', 'Openid', 'Sessionkey', 'WxUserInfo'] as const
const device = ['NetworkConnected', 'NetworkType', 'WindowResize', 'location', 'GlobalDomain', 'ImagePath'] as const
const looks = ['isRootShop', 'isShop', 'movableX', 'movableY', 'primaryRGB', 'primaryRGB2', 'colorIndexId'] as const
const setters = [
  'setToken',
  'setUserInfo',
  'setShopInfo',
  'setCid',
  'setDomain',
  'setWindowResize',
  'setAppid',
  'setOpenid',
  'setSessionkey',
  'setWxUserInfo',
  'setImagePath',
  'setLocation',
  'setShopList',
  'setMovableX',
  'setMovableY',
  'changeIsShop',
  'setEpcItem',
] as const

/** The height of the status bar and the title bar, in pixels. */
function barHeight() {
  const bar = document.createElement('i')
  bar.style.cssText = 'position: fixed; height: calc(var(--safe-top) + var(--bar))'
  document.body.append(bar)
  const { offsetHeight } = bar
  bar.remove()
  return offsetHeight
}

/** Values that are computed from the store. */
const made: Record<string, (store: ReturnType<typeof useStore>) => unknown> = {
  comno: ({ shopInfo }) => shopInfo.comno,
  primaryColor: ({ primaryRGB }) => `rgba(${primaryRGB}, 1)`,
  primaryGradualBg: ({ primaryRGB, primaryRGB2 }) =>
    `linear-gradient(90deg, rgba(${primaryRGB}, 1), rgba(${primaryRGB2}, 1))`,
  /** Title bars are white in every theme. */
  primaryID: () => 7,
  primaryTextColor: ({ colorIndexId }) => (colorIndexId === 7 ? '#ffffff' : '#000000'),
  globalHeadNavbarHeight: () => `${barHeight()}px`,
}

/** Adds the globals that templates of other apps' pages use. Our pages import what they need. */
export function installOffered(app: App) {
  const { globalProperties } = app.config
  Object.assign(globalProperties, { $T, $config, $count, $message, $api, apiGo, movableTime: '123' })
  const store = useStore()
  for (const name of [...session, ...messenger, ...device, ...looks, ...setters])
    Object.defineProperty(globalProperties, name, { get: () => store[name] })
  for (const [name, make] of Object.entries(made))
    Object.defineProperty(globalProperties, name, { get: () => make(store) })
}
