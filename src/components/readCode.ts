import { useStore } from '@/store'

let isReading = false

/**
 * Reads a bar code or QR code, once the phone allows the camera. Empty when nothing was read: the user gave up, or a
 * second tap came while the camera opens.
 */
export async function readCode() {
  if (isReading) return ''
  isReading = true
  try {
    if ((await useStore().requestPermissions('CAMERA')) !== 1) return ''
    const { scanCode } = await import('@/runtime/device/scanner')
    return await scanCode()
  } finally {
    isReading = false
  }
}
