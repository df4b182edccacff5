import type { Reply } from '@/api'
import { $api } from '@/api/gateway'
import { noReason, readCode } from '@/api/wire'
import { dialog, toast } from '@/runtime/feedback'
import { topPage } from '@/runtime/pages'
import { services } from '@/settings'

/**
 * Calls the parts catalogue. Gives undefined, after a message to the user, when there is no answer. A refusal is
 * returned with its code; 1 is success. Some replies have `More` than `data`. `unmasked` shows no loading mask.
 */
export async function askCatalogue<Data, More = object>(path: string, data: object = {}, unmasked = false) {
  const response = await $api<Data>({ url: path, method: 'GET', data, unmasked }).catch(() => undefined)
  if (!response) return undefined
  const code = readCode(response.data?.code)
  // Without a code the answer is from a proxy, not from the catalogue.
  if (Number.isNaN(code)) return void toast('网络连接超时！')
  return { ...response.data, code } as Reply<Data> & Partial<More>
}

/** Like `askCatalogue`, but gives undefined for a refusal, too, after showing the reason if the page is still open. */
export async function readCatalogue<Data, More = object>(path: string, data?: object, unmasked?: boolean) {
  const page = topPage.value
  const reply = await askCatalogue<Data, More>(path, data, unmasked)
  if (!reply || reply.code === 1) return reply
  if (page === topPage.value) dialog({ title: '提示', message: reply.msg || noReason })
  return undefined
}

/** The address of a picture. Some come without their host. */
export const pictureAt = (path?: string | null) =>
  !path || /^(https?:)?\/\//.test(path) ? (path ?? '') : services.catalogueImages + path
