import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { launch } from '@/launch'
import { setPageLoaders, stack } from '@/runtime/pages'
import { type StoredValues, storage } from '@/runtime/storage'
import { logout } from '@/session/session'
import { useStore } from '@/store'

const session = {
  Token: 'token-1',
  UserInfo: { usercode: 'U7', cid: 9, comno: 'S1', openid: 'open-1' },
  ShopList: [{ comno: 'S1', name: '总店' }],
  userSystemList: { a: 1 },
  userOtherRoleDTO: { b: 1 },
  wxApi: { name: 'Velmora' },
  EpcItem: { urlpath: 'https://catalogue.example', token: 'g1', channel: '', currentTime: '1', comno: 'S1', cid: '9' },
}
const { wxApi: _, ...incomplete } = session
const setAppBadge = vi.fn(async () => {})
/** Starts lie far apart; pages opened at the same moment would count as one tap. */
let clock = 0

beforeEach(() => {
  const page = async () => ({ default: {} })
  setPageLoaders({ 'pages/index/index': page, 'pages/login/login': page })
  clock += 1000
  vi.spyOn(performance, 'now').mockReturnValue(clock)
  vi.stubGlobal('fetch', async () => new Response('{"code":0,"data":12}'))
  Object.assign(navigator, { setAppBadge, clearAppBadge: setAppBadge })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test.each([
  [
    'nobody signed in',
    { 'vtr:Url': 'x', userAccount: { username: 'a' } },
    ['pages/login/login'],
    ['userAccount', 'vtr:Url'],
  ],
  ['incomplete session', { ...incomplete, 'vtr:Url': 'x' }, ['pages/login/login'], ['vtr:Url']],
  ['a login of no firm', { ...session, UserInfo: { ...session.UserInfo, cid: null } }, ['pages/login/login'], []],
  ['incomplete session without an address', { ...incomplete, 'vtr:Url': '' }, ['pages/login/login'], []],
])('%s: asks to sign in', (_name, stored, pages, left) => {
  storage.setAll(stored as StoredValues)
  launch()
  expect(stack.map(({ path }) => path)).toEqual(pages)
  expect(Object.keys(localStorage).sort()).toEqual(left)
  expect(useStore().Token).toBe('')
})

test.each([
  ['#/pages/H5/xiaoshouqipei?content=%7B%22token%22%3A%22t1%22%7D', { token: 't1' }],
  ['?path=%2Fapi&code=t1&type=3&i=1', { identification: 't1' }],
])('a link that was shared opens for anybody, by itself, and no other page does: %s', (address, content) => {
  const page = async () => ({ default: {} })
  setPageLoaders({ 'pages/login/login': page, 'pages/H5/xiaoshou': page, 'pages/outbound/list/list': page })
  history.replaceState(null, '', address)
  // A login that has run out must not bring the sign-in page over it.
  for (const stored of [{}, session]) {
    storage.setAll(stored as StoredValues)
    launch()
    expect(stack.map(({ path }) => path)).toEqual(['pages/H5/xiaoshou'])
    expect(stack[0]?.query).toMatchObject({ content })
    expect(useStore().Token).toBe('')
  }
  storage.clear()
  location.hash = '#/pages/outbound/list/list'
  launch()
  expect(stack.map(({ path }) => path)).toEqual(['pages/login/login'])
  history.replaceState(null, '', '/')
})

test('a complete session is there before the home page, and the icon shows the unread messages of whoever is signed in', async () => {
  storage.setAll(session as StoredValues)
  launch()
  const { Token, UserInfo, ShopList, Openid, EpcItem } = useStore()
  expect({ Token, UserInfo, ShopList, Openid, EpcItem }).toEqual({
    EpcItem: session.EpcItem,
    Token: session.Token,
    UserInfo: session.UserInfo,
    ShopList: session.ShopList,
    Openid: 'open-1',
  })
  expect(stack.map(({ path }) => path)).toEqual(['pages/index/index'])
  await vi.waitFor(() => expect(setAppBadge).toHaveBeenCalledWith(12))
  logout()
  await vi.waitFor(() => expect(setAppBadge).not.toHaveBeenLastCalledWith(12))
  useStore().setToken('token-2')
  useStore().setUserInfo({ usercode: 'U8' })
  await vi.waitFor(() => expect(setAppBadge).toHaveBeenLastCalledWith(12))
})
