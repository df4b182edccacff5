import { edition } from '@/settings'
import { inTime } from '../wait'
import { platform } from './phone'

/** Moves files between the network, the web view and the phone. */

/** The error when the server answers, but has no such file. */
export const refusal = (text: string) => Object.assign(new Error(text), { name: 'Refused' })

async function fetchWhole(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw refusal(`${url}: ${reply.status}`)
  return reply.blob()
}
export const fetchFile = (url: string, signal = new AbortController().signal) =>
  inTime(Promise.race([fetchWhole(url), aborted(signal)]))

export const pictureName = ({ type }: Blob) =>
  `${edition.name.toLowerCase()}-${Date.now()}.${type.split(/[/+]/)[1] ?? 'png'}`

export const base64Of = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })

/** Bytes that can be handed to the phone at once; a multiple of three, so that the pieces join as base64. */
const pieceSize = 3_000_000

/** Writes a file where other apps of the phone can read it, and gives its address. */
export async function keepFile(name: string, blob: Blob) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const place = { path: name, directory: Directory.Cache }
  const { uri } = await Filesystem.writeFile({ ...place, data: await base64Of(blob.slice(0, pieceSize)) })
  for (let start = pieceSize; start < blob.size; start += pieceSize)
    await Filesystem.appendFile({ ...place, data: await base64Of(blob.slice(start, start + pieceSize)) })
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

/** Sends a form that is too large to be handed to the phone at once, by way of a file. */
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
    // The plugin reports an answer with an error status as a failure.
    const { httpStatus, body = '' } = (error as { data?: { httpStatus?: number; body?: string } }).data ?? {}
    if (!httpStatus) throw error
    return { statusCode: httpStatus, text: body }
  } finally {
    progress.remove()
    Filesystem.deleteFile({ path: name, directory: Directory.Cache }).catch(() => {})
  }
}

/** Calls `onProgress` for the transfer with this address. */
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

/** Fetches a large file and gives its address. Rejects when that fails or is aborted. */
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
    await Promise.race([arrival, aborted(signal)])
    return uri
  } catch (error) {
    // A running transfer can't be stopped: its file is deleted once it is there.
    arrival.then(() => Filesystem.deleteFile(file)).catch(() => {})
    throw error
  } finally {
    progress.remove()
  }
}

const aborted = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new DOMException('aborted', 'AbortError')))
  })
