import { confirm, toast } from './feedback'
import { inTime } from './wait'

/** Errors that `followParts` doesn't report, since the caller of `fetchPart` does. */
const handled = new WeakSet<Error>()
/** Loads a part of the app's code whose failure the caller reports by itself. */
export async function fetchPart<Part>(load: () => Promise<Part>) {
  try {
    return await load()
  } catch (error) {
    if (error instanceof Error) handled.add(error)
    throw error
  }
}

/** Whether the server has a newer version by now: then the files of the running one are gone. */
export async function isReplaced() {
  const own = document.querySelector('script[type=module][src]')?.getAttribute('src')
  try {
    const reply = await inTime(fetch(location.pathname, { cache: 'no-store' }), 5000)
    return Boolean(own) && reply.ok && !(await reply.text()).includes(own!)
  } catch {
    return false
  }
}

/** Asks the user to load the new version. Until then, pages that weren't loaded before can't be opened. */
export async function offerNewVersion(keepsTyped: boolean) {
  const loses = '正在填写的内容有一部分不能保留，建议先保存。'
  const message = `更新后才能打开新的页面。${keepsTyped ? '已填写的内容会保留。' : loses}`
  if (await confirm({ title: '有新版本', message, confirmText: '立即更新', cancelText: '稍后' })) location.reload()
}

/** Tells the user when a part of the app that is loaded on demand, such as the scanner, doesn't come. */
export function followParts(keepsTyped: () => boolean) {
  addEventListener('vite:preloadError', async ({ payload }) => {
    // `fetchPart` gets the same error right after this event.
    await new Promise((resolve) => setTimeout(resolve))
    if (handled.has(payload)) return
    if (await isReplaced()) offerNewVersion(keepsTyped())
    else toast('加载失败，请检查网络后重试')
  })
}
