import { onScopeDispose } from 'vue'
import { present } from '../overlay'
import { topPage, usePage } from '../pages'
import { platform, vibrate } from './phone'
import { hasPlugin, Phone } from './plugins'
import { typeIn } from './typeIn'

/** Reads a bar code or QR code. Empty when the user gave up. */
export async function scanCode(): Promise<string> {
  const code = platform === 'web' ? await scanInBrowser() : await scanOnPhone()
  return code ?? typeIn({ title: '手动输入', placeholder: '请输入条码' })
}

/** Nothing without a camera, or when the user would rather type. */
async function scanInBrowser() {
  const devices = (await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? []
  if (!devices.some(({ kind }) => kind === 'videoinput')) return undefined
  const { default: ScanView } = await import('./ScanView.vue')
  const { code } = (await present<{ code?: string }>(ScanView).done) ?? { code: '' }
  return code
}

const cancelled = 'OS-PLUG-BARC-0006'

async function scanOnPhone() {
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerAndroidScanningLibrary, CapacitorBarcodeScannerTypeHint } =
    await import('@capacitor/barcode-scanner')
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.ALL,
      // The other library needs services that many phones don't have.
      android: { scanningLibrary: CapacitorBarcodeScannerAndroidScanningLibrary.ZXING },
    })
    return ScanResult
  } catch (error) {
    return (error as { code?: string }).code === cancelled ? '' : undefined
  }
}

/** Longer pauses between two keys are a person's. */
const burstGap = 60

/**
 * Hears the scanner that warehouse terminals have built in, while the page is on top. It types what it reads, faster
 * than any hand, and ends with Enter; or it hands the text to the phone's own side.
 */
export function onHardwareScan(heard: (code: string) => void) {
  const page = usePage()
  const take = (text: string) => {
    const code = text.replace(/^(F12)+/, '').trim()
    if (!code || topPage.value !== page) return
    vibrate()
    heard(code)
  }

  let typed = ''
  let last = 0
  let undo = () => {}
  const onKey = (event: KeyboardEvent) => {
    if (event.timeStamp - last > burstGap) {
      typed = ''
      undo = keepField(event.target)
    }
    last = event.timeStamp
    if (event.key.length === 1) typed += event.key
    if (event.key !== 'Enter' || typed.length < 2 || topPage.value !== page) return
    event.preventDefault()
    event.stopPropagation()
    undo()
    take(typed)
    typed = ''
  }
  addEventListener('keydown', onKey, true)
  onScopeDispose(() => removeEventListener('keydown', onKey, true))
  if (!hasPlugin('Phone')) return
  const listener = Phone.addListener('scan', ({ code }) => take(code))
  onScopeDispose(async () => (await listener).remove())
}

/** A code must not end up in the field that happens to have the focus. */
function keepField(target: EventTarget | null) {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return () => {}
  const before = target.value
  return () => {
    target.value = before
    target.dispatchEvent(new Event('input', { bubbles: true }))
  }
}
