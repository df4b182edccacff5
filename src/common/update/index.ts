import { canInstall, isWebPackage } from '@/runtime/device/packages'
import { isIos, openLink } from '@/runtime/device/phone'
import { dialog } from '@/runtime/feedback'
import { startAnew } from '@/runtime/opened'
import { present } from '@/runtime/overlay'
import { storage } from '@/runtime/storage'
import { appVersion } from '@/settings'

/** Offers the version of the app that the backend has, and brings it. */

interface Reply {
  data?: { version: string; content?: string; url?: string } | null
}
export interface Update {
  versionInfo: string
  forceUpdate: boolean
  downloadUrl: string
  isOlder: boolean
}
/** How a download ended, unless the user gave it up or the system has taken over. */
export type Ending = 'failed' | { code: string | number; message: string }

const withoutDots = (version: string) => version.replace(/\./g, '')

/** What was offered since the app was opened. Nobody is asked twice, for it may fail, and then the app starts anew. */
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

/** Any other version counts, so that a bad one can be taken back. */
export const upgrade = makeUpgrade((version, installed) => version !== installed)
/** Versions compare as texts without their dots: 3.9 follows 3.8.2, but 3.8.10 doesn't. */
export const upgrade2 = makeUpgrade((version, installed) => withoutDots(version) > withoutDots(installed))

const isFromStore = ({ downloadUrl }: Update) => isIos && !isWebPackage(downloadUrl)
/** Code that has come before, and that this phone could not start. */
const hasFailed = ({ versionInfo }: Update) => versionInfo.startsWith(`V${storage.get('triedVersion')} `)
/** Phones refuse to go back to an older version, and what could be changed on its way isn't safe. */
const canCome = (update: Update) =>
  !update.isOlder &&
  !hasFailed(update) &&
  (isFromStore(update) || (/^https:\/\//i.test(update.downloadUrl) && canInstall(update.downloadUrl)))

async function offer(update: Update) {
  if (offered.has(update.versionInfo) || !canCome(update)) return
  offered.add(update.versionInfo)
  const { default: UpdatePrompt } = await import('./UpdatePrompt.vue')
  await present(UpdatePrompt, { text: update.versionInfo.replace(/\\n/g, '\n') }, { stays: true }).done
  if (!isFromStore(update)) return getDownload(update)
  const isOpen = openLink(storage.get('vtr:openURL') ?? '')
  if (!isOpen) await dialog({ title: '提示', message: '请前往应用商店更新' })
}

/** Brings the package and installs it. */
async function getDownload({ downloadUrl }: Update) {
  const { default: UpdateProgress } = await import('./UpdateProgress.vue')
  const ending = await present<Ending>(UpdateProgress, { url: downloadUrl }, { stays: true }).done
  if (ending === 'failed') {
    storage.clear(storage.get('vtr:Url') ? ['vtr:Url'] : [])
    startAnew()
  } else if (ending) await dialog({ message: `安装文件失败[${ending.code}]：${ending.message}` })
}
