import { canInstall, isWebPackage } from '@/runtime/device/packages'
import { isIos, openLink } from '@/runtime/device/phone'
import { dialog } from '@/runtime/feedback'
import { startAnew } from '@/runtime/opened'
import { present } from '@/runtime/overlay'
import { storage } from '@/runtime/storage'
import { appVersion } from '@/settings'

/** Offers the new version of the app that the backend names, and installs it. */

interface Reply {
  data?: { version: string; content?: string; url?: string } | null
}
export interface Update {
  versionInfo: string
  forceUpdate: boolean
  downloadUrl: string
  isOlder: boolean
}
/** How an update has failed. There is none when the user has cancelled it, or when the system installs it. */
export type Ending = 'failed' | { code: string | number; message: string }

const withoutDots = (version: string) => version.replace(/\./g, '')

/** The version that was offered since the app was opened. It is offered only once: after a failure the app reloads. */
const offered = {
  has: (version: string) => sessionStorage.getItem('offered') === version,
  add: (version: string) => sessionStorage.setItem('offered', version),
}

function makeUpgrade(isUpdate: (version: string, installed: string) => boolean) {
  const getCurrentNo = (call: (installed: { versionCode: string; version: string }) => void) =>
    call({ versionCode: withoutDots(appVersion), version: appVersion })

  const getServerNo = (installed: string, _force: boolean, { data }: Reply, call: (update: Update) => void) => {
    if (!data?.version || !isUpdate(data.version, installed)) return
    call({
      versionInfo: `V${data.version} ${data.content ?? ''}`,
      forceUpdate: false,
      downloadUrl: data.url ?? '',
      isOlder: data.version.localeCompare(appVersion, undefined, { numeric: true }) < 0,
    })
  }

  const check = (force: boolean, reply: Reply) =>
    getCurrentNo(({ version }) => getServerNo(version, force, reply, offer))

  return Object.assign(check, { getCurrentNo, getServerNo, getDownload })
}

/** Takes any other version for an update. */
export const upgrade = makeUpgrade((version, installed) => version !== installed)
/** Compares versions as texts without dots: 3.9 is newer than 3.8.2, but 3.8.10 isn't. */
export const upgrade2 = makeUpgrade((version, installed) => withoutDots(version) > withoutDots(installed))

const isFromStore = ({ downloadUrl }: Update) => isIos && !isWebPackage(downloadUrl)
/** This version was installed before, and did not start on this phone. */
const hasFailed = ({ versionInfo }: Update) => versionInfo.startsWith(`V${storage.get('triedVersion')} `)
/** Phones refuse older versions. A download without https could be changed on its way. */
const canUpdate = (update: Update) =>
  !update.isOlder &&
  !hasFailed(update) &&
  (isFromStore(update) || (/^https:\/\//i.test(update.downloadUrl) && canInstall(update.downloadUrl)))

async function offer(update: Update) {
  if (offered.has(update.versionInfo) || !canUpdate(update)) return
  offered.add(update.versionInfo)
  const { default: UpdatePrompt } = await import('./UpdatePrompt.vue')
  await present(UpdatePrompt, { text: update.versionInfo.replace(/\\n/g, '\n') }).done
  if (!isFromStore(update)) return getDownload(update)
  const isOpen = openLink(storage.get('vtr:openURL') ?? '')
  if (!isOpen) await dialog({ title: '提示', message: '请前往应用商店更新' })
}

/** Downloads the package and installs it. */
async function getDownload({ downloadUrl }: Update) {
  const { default: UpdateProgress } = await import('./UpdateProgress.vue')
  const ending = await present<Ending>(UpdateProgress, { url: downloadUrl }).done
  if (ending === 'failed') {
    storage.clear(storage.get('vtr:Url') ? ['vtr:Url'] : [])
    startAnew()
  } else if (ending) await dialog({ message: `安装文件失败[${ending.code}]：${ending.message}` })
}
