import { present } from '../overlay'
import { platform } from './phone'
import { typeIn } from './typeIn'

/** Reads a bar code or QR code with the camera, or asks for it. Empty when the user cancels. */
export async function scanCode(): Promise<string> {
  const code = platform === 'web' ? await scanInBrowser() : await scanOnPhone()
  return code ?? typeIn({ title: '手动输入', placeholder: '请输入条码' })
}

/** Undefined without a camera, or when the user wants to type the code. */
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
