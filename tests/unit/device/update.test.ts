import { mount } from '@vue/test-utils'
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { createApp } from 'vue'

/** A download that the test drives, and the system's installer. */
let transfer: {
  onProgress: (percent: number) => void
  signal: AbortSignal
  arrive: (path: string) => void
  fail: (error: Error) => void
}
const files = {
  canInstall: (url: string) => url.endsWith('.apk'),
  isWebPackage: (url: string) => url.endsWith('.wgt'),
  download: vi.fn(
    (_url: string, options: Pick<typeof transfer, 'onProgress' | 'signal'>) =>
      new Promise<string>((arrive, fail) => (transfer = { ...options, arrive, fail })),
  ),
  installPackage: vi.fn(async (_path: string) => {}),
}

beforeEach(() => {
  vi.resetModules()
  vi.doMock('@/runtime/device/files', () => files)
  vi.doMock('@/runtime/device/packages', () => files)
  vi.clearAllMocks()
  sessionStorage.clear()
})
afterAll(() => {
  vi.doUnmock('@/runtime/device/files')
  vi.doUnmock('@/runtime/device/packages')
  vi.resetModules()
})

/** Code that is loaded on demand takes its time on a busy machine. */
const soon = (look: () => void) => vi.waitFor(look, 4000)

test.each([
  ['3.8.2', false, false],
  ['3.8.3', true, true],
  ['3.8.1', true, false],
  ['3.9', true, true],
  ['3.8.10', true, false],
])('version %s is offered by difference: %s, by order: %s', async (version, byDifference, byOrder) => {
  const { upgrade, upgrade2 } = await import('@/common/update')
  const offers = [upgrade, upgrade2].map(({ getCurrentNo, getServerNo }) => {
    const call = vi.fn()
    getCurrentNo((installed) => getServerNo(installed.version, false, { data: { version } }, call))
    return call.mock.calls.length > 0
  })
  expect(offers).toEqual([byDifference, byOrder])
})

test.each([
  ['a plain address', '3.8.3', 'http://example.com/a.apk'],
  ['an older version', '3.8.1', 'https://example.com/a.apk'],
  ['another kind of package', '3.8.3', 'https://example.com/a.wgt'],
])('%s would be refused, and is not offered; a good one is, once', async (_name, version, url) => {
  const { upgrade } = await import('@/common/update')
  const { setAppContext } = await import('@/runtime/overlay')
  setAppContext(createApp({})._context)
  const prompts = () => document.querySelectorAll<HTMLElement>('[aria-label=发现新版本] button')
  upgrade(false, { data: { version, url } })
  for (const _ of [1, 2]) upgrade(false, { data: { version: '3.8.4', url: 'https://example.com/b.apk' } })
  await soon(() => expect(prompts()).toHaveLength(1))
  prompts()[0]?.click()
  await soon(() => expect(files.download).toHaveBeenCalledWith('https://example.com/b.apk', expect.anything()))
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(prompts()).toHaveLength(0)
})

describe('the download', () => {
  async function start() {
    const { default: UpdateProgress } = await import('@/common/update/UpdateProgress.vue')
    const dialog = mount(UpdateProgress, { props: { url: 'https://example.com/a.apk' } })
    const tap = (label: string) =>
      dialog
        .findAll('button')
        .find((button) => button.text() === label)
        ?.trigger('click')
    return { dialog, tap, settled: () => vi.waitFor(() => expect(dialog.emitted('done')).toBeTruthy()) }
  }

  test('shows progress in steps of two percent', async () => {
    const { dialog } = await start()
    const shown: string[] = []
    for (const percent of [0, 1, 2, 3, 50]) {
      transfer.onProgress(percent)
      await dialog.vm.$nextTick()
      shown.push(dialog.find('[role=status]').text())
    }
    expect(shown).toEqual(['开始下载...', '开始下载...', '已下载2%', '已下载2%', '已下载50%'])
  })

  test('hands what arrived to the installer, also from the background', async () => {
    const { dialog, tap, settled } = await start()
    await tap('后台下载')
    expect(dialog.text()).toBe('')
    transfer.arrive('file:///a.apk')
    await settled()
    expect(files.installPackage).toHaveBeenCalledWith('file:///a.apk')
    expect(dialog.emitted('done')).toEqual([[]])
  })

  test('tells why the installer refused', async () => {
    files.installPackage.mockRejectedValueOnce({ code: 7, message: '空间不足' })
    const { dialog, settled } = await start()
    transfer.arrive('file:///a.apk')
    await settled()
    expect(dialog.emitted('done')).toEqual([[{ code: 7, message: '空间不足' }]])
  })

  test('is given up on demand, and installs nothing', async () => {
    const { dialog, tap } = await start()
    await tap('取消下载')
    expect(transfer.signal.aborted).toBe(true)
    transfer.fail(new Error('aborted'))
    await new Promise((resolve) => setTimeout(resolve))
    expect(dialog.emitted('done')).toEqual([[]])
    expect(files.installPackage).not.toHaveBeenCalled()
  })

  test('leaves only one way when it failed, but does not disturb who works meanwhile', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const watched = await start()
    transfer.fail(new Error('gone'))
    await vi.waitFor(() => expect(watched.dialog.text()).toContain('文件下载失败...'))
    expect(watched.dialog.findAll('button').map((button) => button.text())).toEqual(['关闭'])

    const hidden = await start()
    await hidden.tap('后台下载')
    transfer.fail(new Error('gone'))
    await hidden.settled()
    expect(hidden.dialog.emitted('done')).toEqual([[]])
  })
})
