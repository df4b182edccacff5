import { md5 } from 'js-md5'
import { confirm, dialog, loading, toast } from '@/runtime/feedback'
import { type Answers, goBack, openPage, openUrl, relaunch, stack } from '@/runtime/pages'
import { config, secrets } from '@/settings'
import { useStore } from '@/store'
import type { PermissionName } from '@/store/permissions'
import { addDays, dayText, momentText, mondayOf } from './dates'
import { distance, toMapPoint } from './geo'
import { capitalFormat, priceFormat, priceFormat2, priceFormat3 } from './money'

/** Money and date texts, links, and what the phone can do, for pages to call in one line. */

const home = 'pages/index/index'
const signIn = 'pages/login/login'
const hasHttp = (text = '') => /https?:\/\/[^\s/]+/.test(text)

export interface Link {
  url: string
  events?: Answers
  success?: () => void
}

const widths = (text: unknown, wide: (char: string) => number) =>
  typeof text === 'string' ? [...text].reduce((sum, char) => sum + wide(char), 0) : 0

let taps = 0

export const $T = {
  priceFormat,
  priceFormat2,
  priceFormat3,
  capitalFormat,
  getPricePrecision: () => config.PricePrecision,
  getPageNum: (total: number, size: number) => Math.ceil(total / size),
  TransBitToText(n: number) {
    const [unit, power] = (
      [
        ['T', 4],
        ['G', 3],
        ['M', 2],
        ['K', 1],
      ] as const
    ).find(([, at]) => n > 1024 ** at) ?? ['Bit', 0]
    return power ? `${(n / 1024 ** power).toFixed(2)}${unit}` : `${n}${unit}`
  },

  // ---- dates ----

  dateStr: (withTime = false) => (withTime ? momentText(new Date()) : dayText(new Date())),
  /** Today, yesterday, this Monday or the first of the month, written without leading zeros. */
  firstDay(kind: 0 | 1 | 2 | 3) {
    const now = new Date()
    const day = [now, addDays(now, -1), mondayOf(now), new Date(now.getFullYear(), now.getMonth(), 1)][kind]
    return day && `${day.getFullYear()}-${day.getMonth() + 1}-${day.getDate()}`
  },
  /** What requests to the vehicle service are signed with. */
  md5String() {
    const timez = momentText(new Date()).replace(/-/g, '/')
    const timestamp = timez.replace(/\D/g, '')
    return { timestamp, timez, sign: md5(secrets.signingKey + timestamp) }
  },
  getDateNumber: (text: string) => new Date(text.replace(/-/g, '/')).getTime(),
  daojishi(end: string) {
    const left = $T.getDateNumber(end) - Math.floor(Date.now() / 1000) * 1000
    const figure = (value: number) => String(value).padStart(2, '0')
    if (!(left > 0))
      return { day: '', hours: figure(0), hours2: figure(0), minutes: figure(0), seconds: figure(0), type: false }
    const hours = Math.floor(left / 3_600_000)
    const day = hours > 24 ? Math.floor(hours / 24) : undefined
    return {
      day: day === undefined ? '' : figure(day),
      hours: figure(hours),
      hours2: day === undefined ? '' : figure(hours - 24 * day),
      minutes: figure(Math.floor(left / 60_000) % 60),
      seconds: figure(Math.round((left % 60_000) / 1000)),
      type: true,
    }
  },
  secToTime(seconds: number) {
    if (!Number.isFinite(seconds) || !seconds) return '00:00'
    const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.floor(seconds % 60)]
    return (parts[0] ? parts : parts.slice(1)).map((part) => String(part).padStart(2, '0')).join(':')
  },

  // ---- ways ----

  /** Opens a page or a web address; pages ask for a sign-in first. */
  linkTo(target?: string | Link) {
    const link: Link = typeof target === 'string' ? { url: target } : (target ?? { url: '' })
    if (hasHttp(link.url)) {
      import('@/runtime/device/phone').then(({ openLink }) => openLink(link.url))
      return
    }
    const isFree = [...config.noAuthPages, signIn, home].some((page) => link.url.includes(page))
    if (!isFree && !useStore().Token) return void openPage(signIn)
    if (openUrl(link.url, link.events)) link.success?.()
    else toast('页面不存在')
  },
  toLogin: () => $T.linkTo(`/${signIn}`),
  goBack: () => (stack.length > 1 ? goBack() : $T.linkTo(`/${home}`)),
  goIndex: () => relaunch(home),

  // ---- the phone ----

  async makePhoneCall(phone?: string) {
    if ((await mayUse('CALL_PHONE')) !== 1) return undefined
    const number = (phone ?? '').replace('-', '').replace('_', '')
    if (!number) {
      toast('没有电话号码！', 1000)
      return false
    }
    const { dialPhone } = await import('@/runtime/device/phone')
    return dialPhone(number).catch(() => toast('无法拨号', 800))
  },
  async saveImg(url: string) {
    const done = loading('正在下载图片...')
    try {
      const { savePicture } = await import('@/runtime/device/pictures')
      toast((await savePicture(url)) ? '保存成功' : '取消保存图片')
    } catch {
      toast('图片下载失败，请检查域名配置！')
    } finally {
      done()
    }
  },
  async shareImg(url: string) {
    const done = loading('正在下载图片...')
    try {
      const { sharePicture } = await import('@/runtime/device/share')
      if (!(await sharePicture(url))) toast('取消分享')
    } catch {
      toast('图片下载失败，请检查域名配置！')
    } finally {
      done()
    }
  },
  /** Reads a VIN or a plate from a picture. */
  async ocr({
    ocrType = 1,
    backData,
  }: {
    ocrType?: 1 | 2
    backData: (answer: { response: { vin: string }; image: string; imageHttp: string }) => void
  }) {
    if ((await mayUse('CAMERA')) !== 1) return toast('没有相机权限，请重试！')
    const { useSweepEffect } = await import('./useSweepEffect')
    const text = await useSweepEffect(ocrType === 2 ? 3 : 4)
    if (text) backData({ response: { vin: text }, image: '', imageHttp: '' })
  },
  async copyToClipboard(text: string, done?: (copied: boolean) => void) {
    if (!text) {
      toast('不能复制空内容')
      return false
    }
    const { copyText } = await import('@/runtime/device/phone')
    const copied = await copyText(text)
    toast(copied ? '已复制到剪贴板' : '复制失败')
    done?.(copied)
    return copied
  },
  async getShare(_context: string, billNo: string, title: string, path: string, code: string, type: number) {
    const label = { 2: '报价单号', 3: '销售单号', 4: '入库单号' }[type] ?? ''
    const query = new URLSearchParams({ path, code, type: String(type), i: '1' })
    const { shareLink } = await import('@/runtime/device/share')
    const url = `${config.share?.site}?${query}`
    if (await shareLink({ url, title, summary: `${label}：${billNo}`, picture: config.share?.login }))
      toast('分享成功', 5000)
  },
  async getPushMsg() {
    const message = '为更好的促进您与买家的交流，服务号需要向您发送消息'
    if (await confirm({ message, confirmText: '同意', cancelText: '拒绝' })) return
    await dialog({ title: '温馨提示', message: '拒绝后您将无法获取实时的与卖家（买家）的消息', confirmText: '知道了' })
  },

  // ---- places ----

  async getLocation(done?: (place: unknown) => void) {
    const { position } = await import('@/runtime/device/location')
    try {
      const place = await position()
      if (done) done(place)
      else $T.openLocation(place.latitude, place.longitude)
    } catch (error) {
      toast('获取定位失败')
      done?.(error)
    }
  },
  async chooseLocation(done?: (place: unknown) => void) {
    const { choosePlace } = await import('@/runtime/device/location')
    const place = await choosePlace()
    if (place && done) done(place)
    else if (place) $T.openLocation(place.latitude, place.longitude)
  },
  checkLocationPoint: (lat: unknown, lng: unknown) => {
    const [latitude, longitude] = [Number(lat), Number(lng)]
    return !Number.isNaN(latitude) && !Number.isNaN(longitude) && (latitude !== 0 || longitude !== 0)
  },
  async openLocation(lat: unknown, lng: unknown, name = '', address = '') {
    if (!$T.checkLocationPoint(lat, lng)) {
      toast('定位信息不完整，无法导航！')
      return false
    }
    const { openMap } = await import('@/runtime/device/location')
    const opened = await openMap({ ...toMapPoint(Number(lat), Number(lng)), name, address })
    if (!opened) toast('打开导航失败！')
    return opened
  },
  distance,
  getDistance(lat: number, lng: number, asText = true) {
    const here = useStore().location
    if (!here) return asText ? '-' : 0
    const km = distance(here.latitude, here.longitude, lat, lng)
    if (!asText) return km
    return km > 1 ? `${km.toFixed(2)}km` : `${(km * 1000).toFixed(2)}m`
  },
  orderDistance<Place extends { latitude: number; longitude: number }>(list: Place[]) {
    const far = ({ latitude, longitude }: Place) => Number($T.getDistance(latitude, longitude, false))
    return [...list]
      .sort((a, b) => far(a) - far(b))
      .map((place) => ({ ...place, distance: $T.getDistance(place.latitude, place.longitude) }))
  },

  // ---- texts ----

  /** Width on paper: wide characters take two places. */
  strLeng: (text: unknown) => widths(text, (char) => (char.charCodeAt(0) > 128 ? 2 : 1)),
  gbLen: (text: unknown) => widths(text, (char) => (char.charCodeAt(0) > 127 || char === '^' ? 3 : 1)),
  truncate(text = '', n = 10, ellipsis = true, mark = '...') {
    if ($T.gbLen(text) <= 3 * n) return text
    let kept = ''
    for (const char of text) {
      if ($T.gbLen(kept + char) > 3 * n) break
      kept += char
    }
    return ellipsis ? kept + mark : kept
  },
  phoneEncode: (phone: unknown) => String(phone).replace(/^(.{3}).{4}/, '$1****'),
  regex: (phone: string) => phone.match(/^(?:\(?\+?86\)?)?0?1[3-9]\d{9}$/),
  hasHttp,
  catchPath: (path: string) => (!path || hasHttp(path) ? path : useStore().ImagePath + path),
  flatten: (list: any[]): any[] => list.flat(Number.POSITIVE_INFINITY),
  /** Runs from the sixth tap within a second on. */
  clickFine(fn: () => void) {
    if (!taps) setTimeout(() => (taps = 0), 1000)
    taps++
    if (taps >= 6) fn()
  },
}

const mayUse = (permission: PermissionName) => useStore().requestPermissions(permission)
