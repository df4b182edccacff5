import { confirm, toast } from './feedback'
import { inTime } from './wait'

/** Pages say by themselves when their code doesn't come, and nobody waits for what is only fetched ahead. */
let own = 0
export async function fetchPart<Part>(load: () => Promise<Part>) {
  own++
  try {
    return await load()
  } finally {
    own--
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
  addEventListener('vite:preloadError', async () => {
    if (own) return
    if (await isReplaced()) offerNewVersion(keepsTyped())
    else toast('加载失败，请检查网络后重试')
  })
}
