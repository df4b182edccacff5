import { upload } from '@/runtime/http'
import { config } from '@/settings'
import { host } from './host'
import { operations } from './operations'
import type { Reply } from './request'

/** Stores a picture. Gives its address; nothing when the backend didn't keep it. */
export async function uploadPicture(file: File, onProgress?: (percent: number) => void) {
  const reply = await upload<Reply<{ urlimage?: string }>>({
    url: `${config.requestDomain}/${operations.generalFileup.path}`,
    file,
    fileName: file.name,
    header: { Token: host.Token },
    onProgress,
  }).catch(() => undefined)
  return Number(reply?.data?.code) === 0 ? reply?.data.data?.urlimage : undefined
}
