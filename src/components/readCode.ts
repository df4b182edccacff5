import { useStore } from '@/store'

let isReading = false

/**
 * Reads a bar code or QR code with the camera. Gives an empty text when the user gives up or doesn't allow the camera,
 * and when the camera is reading already.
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
