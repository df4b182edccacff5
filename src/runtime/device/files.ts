import { edition } from '@/settings'
import { inTime } from '../wait'
import { platform } from './phone'

/** Files on their way between the network, the web view and the phone. */

/** The server was reached, and has no such file. */
export const refusal = (text: string) => Object.assign(new Error(text), { name: 'Refused' })

/** Fetches a whole file. An error page of the server is not one. */
async function fetchWhole(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw refusal(`${url}: ${reply.status}`)
  return reply.blob()
}
export const fetchFile = (url: string, signal = new AbortController().signal) =>
  inTime(Promise.race([fetchWhole(url), givenUp(signal)]))

export const pictureName = ({ type }: Blob) =>
  `${edition.name.toLowerCase()}-${Date.now()}.${type.split(/[/+]/)[1] ?? 'png'}`

export const base64Of = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })

/** What fits between the app and the phone at once; a multiple of three, so that the pieces join as base64. */
const piece = 3_000_000

/** Puts a file where the phone's other apps can take it, and gives its address. */
export async function keepFile(name: string, blob: Blob) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const place = { path: name, directory: Directory.Cache }
  const { uri } = await Filesystem.writeFile({ ...place, data: await base64Of(blob.slice(0, piece)) })
  for (let start = piece; start < blob.size; start += piece)
    await Filesystem.appendFile({ ...place, data: await base64Of(blob.slice(start, start + piece)) })
  return uri
}

export interface FormRequest {
  url: string
  form: FormData
  header: Record<string, string>
  timeout: number
  onProgress?: (percent: number) => void
}
export interface FormReply {
  statusCode: number
  text: string
}

/** Sends a form that is too large to be handed to the phone at once: the phone takes it from a file. */
export async function sendFromPhone({ url, form, header, timeout, onProgress }: FormRequest): Promise<FormReply> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const { FileTransfer } = await import('@capacitor/file-transfer')
  const body = new Response(form)
  const headers = { ...header, 'Content-Type': body.headers.get('content-type') ?? '' }
  const name = `form-${Date.now()}`
  const progress = await followTransfer(url, onProgress)
  try {
    const path = await keepFile(name, await body.blob())
    const options = { url, path, headers, progress: true, readTimeout: timeout }
    const { responseCode, response = '' } = await FileTransfer.uploadFile(options)
    return { statusCode: Number(responseCode), text: response }
  } catch (error) {
    // The plugin takes a refusal for a failure.
    const { httpStatus, body = '' } = (error as { data?: { httpStatus?: number; body?: string } }).data ?? {}
    if (!httpStatus) throw error
    return { statusCode: httpStatus, text: body }
  } finally {
    progress.remove()
    Filesystem.deleteFile({ path: name, directory: Directory.Cache }).catch(() => {})
  }
}

/** Other files may be under way, too. */
async function followTransfer(url: string, onProgress?: (percent: number) => void) {
  const { FileTransfer } = await import('@capacitor/file-transfer')
  return FileTransfer.addListener('progress', (now) => {
    if (now.url === url) onProgress?.(now.contentLength ? Math.floor((now.bytes / now.contentLength) * 100) : 0)
  })
}

interface Download {
  /** Whole percents; 0 when the first bytes are there. */
  onProgress?: (percent: number) => void
  signal: AbortSignal
}

/** Fetches a large file and gives its address. Rejects when it can't be had or is given up. */
export function download(url: string, options: Download): Promise<string> {
  return platform === 'web' ? downloadInBrowser(url, options) : downloadOnPhone(url, options)
}

async function downloadInBrowser(url: string, { onProgress, signal }: Download) {
  const reply = await fetch(url, { signal })
  if (!reply.ok || !reply.body) throw new Error(`${url}: ${reply.status}`)
  onProgress?.(0)
  const total = Number(reply.headers.get('content-length'))
  const reader = reply.body.getReader()
  const parts: Uint8Array<ArrayBuffer>[] = []
  let received = 0
  for (;;) {
    const { done, value } = await reader.read()
    if (done) return URL.createObjectURL(new Blob(parts))
    parts.push(value)
    received += value.length
    if (total) onProgress?.(Math.floor((received / total) * 100))
  }
}

async function downloadOnPhone(url: string, { onProgress, signal }: Download) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const { FileTransfer } = await import('@capacitor/file-transfer')
  const file = { path: `${Date.now()}-${url.split(/[?#]/)[0]?.split('/').pop()}`, directory: Directory.Cache }
  const { uri } = await Filesystem.getUri(file)
  const progress = await followTransfer(url, onProgress)
  const arrival = FileTransfer.downloadFile({ url, path: uri, progress: true })
  try {
    await Promise.race([arrival, givenUp(signal)])
    return uri
  } catch (error) {
    // A running transfer can't be stopped; what it brings is thrown away.
    arrival.then(() => Filesystem.deleteFile(file)).catch(() => {})
    throw error
  } finally {
    progress.remove()
  }
}

const givenUp = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new DOMException('given up', 'AbortError')))
  })
