import { afterEach, expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { type Host, installApi } from '@/api/host'
import { confirm } from '@/runtime/feedback'
import { Page, stack } from '@/runtime/pages'

afterEach(() => vi.unstubAllGlobals())

const open = () => void stack.push(new Page('pages/outbound/index/index', {}))
const leave = () => void stack.pop()
test.each([
  { who: 'waits for it', atOnce: () => {}, later: () => {}, isAsked: true },
  { who: 'chose something on a page that has closed with that', atOnce: leave, later: () => {}, isAsked: true },
  { who: 'has gone back', atOnce: () => {}, later: leave, isAsked: false },
  { who: 'has gone on', atOnce: () => {}, later: open, isAsked: false },
])('a question that follows from slow answers is put to somebody who $who: $isAsked', async (road) => {
  const session: Partial<Host> = { NetworkConnected: true, Token: 'one', UserInfo: { usercode: 'U1' } }
  installApi(session as Host)
  const answers: (() => void)[] = []
  const answer = () => new Response('{"code":0,"data":{}}')
  vi.stubGlobal('fetch', () => new Promise((resolve) => answers.push(() => resolve(answer()))))
  stack.splice(0)
  open()
  open()

  const work = async () => {
    await $u.run('outmPage')
    await $u.run('outmPage')
    return confirm({ message: road.who })
  }
  const asked = work()
  road.atOnce()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  road.later()
  answers[0]!()
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!()
  if (road.isAsked) {
    await vi.waitFor(() => expect(document.querySelector('.van-dialog__message')?.textContent).toBe(road.who))
    document.querySelector<HTMLElement>('.van-dialog__confirm')?.click()
  }
  expect(await asked).toBe(road.isAsked)
})
