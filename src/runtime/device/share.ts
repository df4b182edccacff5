import { confirm, toast } from '../feedback'
import { fetchFile, keepFile, pictureName } from './files'
import { copyText, platform } from './phone'
import { savePicture } from './pictures'
import { callPlugin } from './plugins'

interface SharedLink {
  url: string
  title: string
  summary: string
  picture?: string
}

const isCancelled = (error: unknown) => /abort|cancel/i.test(`${(error as Error)?.name} ${(error as Error)?.message}`)

/** Shares a link, or offers to copy it where sharing isn't possible. True when it was shared. */
export async function shareLink({ url, title, summary }: SharedLink) {
  try {
    if (platform !== 'web') {
      const { Share } = await import('@capacitor/share')
      await Share.share({ title, text: summary, url })
      return true
    }
    if (navigator.share) {
      await navigator.share({ title, text: summary, url })
      return true
    }
  } catch (error) {
    if (isCancelled(error)) return false
  }
  // Browsers allow copying only right after a tap, and making the link took too long: the question gives a new tap.
  const message = `${title}\n${summary}\n${url}`
  if (await confirm({ title: '分享链接', message, confirmText: '复制' }))
    toast((await copyText(message)) ? '链接已复制，请粘贴发送' : '复制失败，请长按链接复制')
  return false
}

/** Shares a picture, or saves it where sharing isn't possible. False when the user cancels. */
export async function sharePicture(picture: string | Blob) {
  const blob = typeof picture === 'string' ? await fetchFile(picture) : picture
  const file = new File([blob], pictureName(blob), { type: blob.type })
  try {
    if (platform !== 'web') {
      const { Share } = await import('@capacitor/share')
      await Share.share({ files: [await keepFile(file.name, file)] })
      return true
    }
    if (navigator.canShare?.({ files: [file] })) {
      await navigator.share({ files: [file] })
      return true
    }
  } catch (error) {
    if (isCancelled(error)) return false
  }
  await savePicture(file)
  toast('图片已保存，请到聊天中发送')
  return true
}

const officePlugin = 'Wework-SdkWX'
/** The enterprise messenger. Without its plugin, or without the app, it counts as not installed. */
export const officeMessenger = {
  registerApp: (app: { wxSchema?: string; appid?: string; agentid?: string }) =>
    callPlugin(officePlugin, 'registerApp', app),
  async isAppInstalled() {
    const answer = await callPlugin<{ value: number | boolean }>(officePlugin, 'isAppInstalled')
    return Number(answer?.value) === 1
  },
  shareLink: (link: SharedLink) => callPlugin(officePlugin, 'shareLink', link),
}
