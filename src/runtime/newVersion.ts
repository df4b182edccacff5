import { confirm, toast } from './feedback'
import { inTime } from './wait'

/** Why a part didn't come that a page tells of by itself, or that was only fetched ahead and nobody waits for. */
const told = new WeakSet<Error>()
export async function fetchPart<Part>(load: () => Promise<Part>) {
  try {
    return await load()
  } catch (error) {
    if (error instanceof Error) told.add(error)
    throw error
  }
}

/** Whether the server has another version than the one that runs here, whose files are gone. */
export async function isReplaced() {
  const own = document.querySelector('script[type=module][src]')?.getAttribute('src')
  try {
    const reply = await inTime(fetch(location.pathname, { cache: 'no-store' }), 5000)
    return Boolean(own) && reply.ok && !(await reply.text()).includes(own!)
  } catch {
    return false
  }
}

/** No page that wasn't loaded before opens any more until the app is loaded again. */
export async function offerNewVersion(keepsTyped: boolean) {
  const loses = '正在填写的内容有一部分不能保留，建议先保存。'
  const message = `更新后才能打开新的页面。${keepsTyped ? '已填写的内容会保留。' : loses}`
  if (await confirm({ title: '有新版本', message, confirmText: '立即更新', cancelText: '稍后' })) location.reload()
}

/** Much else comes when it is wanted, the scanner for one: when it doesn't, its user hears why nothing happens. */
export function followParts(keepsTyped: () => boolean) {
  addEventListener('vite:preloadError', async ({ payload }) => {
    // Whoever has fetched it gets the same error right after this.
    await new Promise((resolve) => setTimeout(resolve))
    if (told.has(payload)) return
    if (await isReplaced()) offerNewVersion(keepsTyped())
    else toast('加载失败，请检查网络后重试')
  })
}
