import { toast } from '@/runtime/feedback'
import { goBack, openPage, openUrl, topPage } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { addDays, chinaNow, dayText, momentText, monthOf, numberedWeek, type Period, two, weekOf } from './dates'
import { recordHelpers } from './records'

/** Everyday helpers of pages: messages, stored records, role scopes, dates and labels. */

type Stored = Record<string, unknown>
const record = (key: string) => storage.get<Stored>(key) ?? {}
const isAdmin = () => String(record('userItem').usertype) === '0'
const roleFlag = (flag: string) => String(record('userOtherRoleDTO')[flag] ?? '')
/** Administrators and those with the right see all, others their own. */
const scope = (flag: string) => (!isAdmin() && roleFlag(flag) === '0' ? '2' : '1')

const dateKinds: Record<string, (now: Date) => string> = {
  2: (now) => `${now.getFullYear()}年${two(now.getMonth() + 1)}月${two(now.getDate())}日`,
  3: (now) => momentText(now).slice(0, 16),
  5: (now) => dayText(now).slice(0, 7),
  6: momentText,
  7: (now) => dayText(new Date(now.getFullYear(), now.getMonth() - 1, 1)).slice(0, 7),
  8: (now) => String(now.getFullYear()),
  9: (now) => two(now.getMonth() + 1),
  10: (now) => momentText(addDays(now, 1)),
  11: (now) => `${now.getFullYear()}年${two(now.getMonth() + 1)}月`,
  12: (now) => `${dayText(now).slice(0, 7)}-01`,
  13: (now) => two(now.getDate()),
}

export const $config = {
  ...recordHelpers,

  // ---- messages and ways ----

  tanchu(msg: string, url: string | null = null) {
    toast(msg)
    if (url) openUrl(url)
  },

  /** The end of a save: says so and goes back, and lets the page below reload if asked. */
  yesBack(msg = '提交成功！', refresh = false) {
    if (refresh) topPage.value?.leave({ backShow: true })
    $config.tanchu(msg)
    setTimeout(() => goBack(), 1500)
  },

  /** Opens a page for those who are signed in; an empty address isn't built yet. */
  goTu(url: string, enabled = true) {
    if (!enabled) return
    if (!storage.get('Token')) openPage('pages/login/login')
    else if (!url || !openUrl(url, { backData: () => {} })) toast('正在开发，敬请期待')
  },

  onBack: (delta = 1) => goBack(delta),

  // ---- storage ----

  /** The stored value, or null when there is nothing worth the name. */
  cache<Value = any>(key: string): Value | null {
    const value = storage.get<Value>(key)
    return $config.unllPat(value) ? (value as Value) : null
  },
  unllPat: (value: unknown) => Boolean(value) && value !== 'null' && !(Array.isArray(value) && !value.length),
  setStorageSync: (key: string, value: unknown) => storage.set(key, value),
  mendianOn(comno: string) {
    const shops = storage.get<{ comno: string; companyName?: string }[]>('ShopList') ?? []
    return (comno && shops.find((shop) => String(shop.comno) === String(comno))?.companyName) || '--'
  },

  // ---- what the user may see ----

  costLimits: () => isAdmin() || roleFlag('seeCost') === '1',
  lookTrDJ: () => scope('inquireDocument'),
  lookTrKH: () => scope('vehsales'),
  /** Phone numbers of customers and suppliers. */
  phoneLimits: () => isAdmin() || String(record('userRoleList').phone ?? roleFlag('phone')) === '1',

  // ---- constants of the build ----

  qiw: () => '1',
  conserve: () => '1',
  homeShow: () => '2',
  printShow: () => true,

  // ---- dates ----

  getNowFormatDate: (kind: string | number = '1') => (dateKinds[kind] ?? dayText)(new Date()),
  /** A part of yesterday's date: day, month or year. */
  getTimeData(kind: string | number) {
    const [year, month, day] = dayText(addDays(new Date(), -1)).split('-')
    return { 1: day, 2: month, 3: year }[String(kind)]
  },
  getCurrentDay(label: string): Period {
    const today = chinaNow()
    if (label === '本周') return weekOf(today)
    if (label === '本月') return monthOf(today.getFullYear(), today.getMonth() + 1)
    const year = new Date().getFullYear()
    return { start_day: `${year}-01-01`, end_day: `${year}-12-31` }
  },
  getChinaWeekDates: (year: string | number, week: string | number) => numberedWeek(Number(year), Number(week)),
  getMonthStartAndEnd: (year: string | number, month: string | number) => monthOf(Number(year), Number(month)),
  getPreviousYearMonth: () => $config.getNowFormatDate('7'),

  // ---- pictures ----

  imgLook: (url: string) => $config.imgLookList([url], 0),
  async imgLookList(urls: string[], index = 0) {
    const { previewPictures } = await import('@/runtime/device/pictures')
    previewPictures([...urls], index)
  },
  imgLookText(csv: string) {
    if (!$config.unllPat(csv)) return toast('暂无图片')
    return $config.imgLookList(csv.split(','), 0)
  },

  // ---- texts ----

  geTel: (phone?: string) => (phone ? `${phone.slice(0, 3)}****${phone.slice(-4)}` : ''),
  /** Short labels take the width of four characters. */
  textList(label = '') {
    if (label.length === 2) return `${label[0]}\u3000\u3000${label[1]}`
    return label.length === 3 ? [...label].join(' \u00a0') : label
  },
  splist(text: string, sep: string, mode: string | number = 1) {
    if (!text) return []
    return String(mode) === '1' ? text.split(sep) : (text.split(sep)[0] ?? '')
  },
}
