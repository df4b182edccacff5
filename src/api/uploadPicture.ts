import { upload } from '@/runtime/http'
import { config } from '@/settings'
import { host } from './host'
import { operations } from './operations'
import { withLogin } from './request'
import { type Reply, readCode } from './wire'

/** Stores a picture. Gives its address; nothing when the backend didn't keep it. */
export async function uploadPicture(file: File, onProgress?: (percent: number) => void) {
  const send = async () => {
    const { data } = await upload<Reply<{ urlimage?: string } | null>>({
      url: `${config.requestDomain}/${operations.generalFileup.path}`,
      file,
      fileName: file.name,
      header: { Token: host.Token },
      onProgress,
    })
    return { ...data, code: readCode(data?.code) }
  }
  const reply = await withLogin(send).catch(() => undefined)
  return reply?.code === 0 ? reply.data?.urlimage : undefined
}
