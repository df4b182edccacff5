import { config } from '@/settings'

export type TabKind = 'home' | 'byp' | 'sao' | 'baobiao' | 'user' | 'faxian'

interface HomeTab {
  type: TabKind
  text: string
  icon: string
}

const tab = (type: TabKind, text: string, icon: string): HomeTab => ({ type, text, icon })
const catalogue = () => tab('byp', config.share?.indexText ?? '', 'shop-o')
const mine = tab('user', '我的', 'user-o')

/** The tabs of the home page. The middle one, "sao", starts an action instead of showing a page. */
export const shopTabs = (isPartsBusiness: boolean, may: (code: string) => boolean): HomeTab[] => [
  tab('home', '首页', 'wap-home-o'),
  ...(may('sys:6112') ? [catalogue()] : []),
  ...(isPartsBusiness ? (may('sys:3040') ? [tab('sao', '开单', 'plus')] : []) : [tab('sao', '接车', 'scan')]),
  ...(may('sys:6115') ? [tab('baobiao', '报表', 'chart-trending-o')] : []),
  mine,
]

export const mallTabs = (): HomeTab[] => [catalogue(), tab('faxian', '发现', 'eye-o'), mine]
