import type { Reply } from '@/api'
import { $api } from '@/api/gateway'
import { noReason, readCode } from '@/api/wire'
import { dialog, toast } from '@/runtime/feedback'
import { topPage } from '@/runtime/pages'
import { services } from '@/settings'

/**
 * Asks the parts catalogue. Nothing comes back without an answer, and the user has been told; a refusal comes back with
 * its code, and 1 is success. Some paths tell `More` than `data`. Pages that show a wait in its place are `unmasked`.
 */
export async function askCatalogue<Data, More = object>(path: string, data: object = {}, unmasked = false) {
  const response = await $api<Data>({ url: path, method: 'GET', data, unmasked }).catch(() => undefined)
  if (!response) return undefined
  const code = readCode(response.data?.code)
  // Something on the way to the catalogue may have answered in its place.
  if (Number.isNaN(code)) return void toast('网络连接超时！')
  return { ...response.data, code } as Reply<Data> & Partial<More>
}

/** The answer when the catalogue has what was asked for. Otherwise the user is told why, who may have left by then. */
export async function readCatalogue<Data, More = object>(path: string, data?: object, unmasked?: boolean) {
  const page = topPage.value
  const reply = await askCatalogue<Data, More>(path, data, unmasked)
  if (!reply || reply.code === 1) return reply
  if (page === topPage.value) dialog({ title: '提示', message: reply.msg || noReason })
  return undefined
}

/** Some pictures come with their host, and some without. */
export const pictureAt = (path?: string | null) =>
  !path || /^(https?:)?\/\//.test(path) ? (path ?? '') : services.catalogueImages + path
