import { platform } from './phone'

export type PermissionName =
  'WRITE_EXTERNAL_STORAGE' | 'READ_EXTERNAL_STORAGE' | 'CAMERA' | 'CALL_PHONE' | 'BLUETOOTH_CONNECT'

/** 1 granted, 0 refused this time, -1 refused for good. */
export type Grant = 1 | 0 | -1

const grantOf = (answer?: string): Grant => {
  if (answer === 'granted' || answer === 'limited') return 1
  return answer === 'denied' ? -1 : 0
}

/**
 * Asks Android for a permission. Choosing pictures and dialling need none, and other systems ask at the moment of use.
 * Only Bluetooth is asked for everywhere: without it no printer is found, and nothing says why.
 */
export async function askPermission(name: PermissionName): Promise<Grant> {
  if (name === 'BLUETOOTH_CONNECT' && platform !== 'web') return askBluetooth()
  if (name !== 'CAMERA' || platform !== 'android') return 1
  const { Camera } = await import('@capacitor/camera')
  return grantOf((await Camera.requestPermissions({ permissions: ['camera'] })).camera)
}

async function askBluetooth() {
  const { openAdapter, readGrants } = await import('./bluetooth')
  if (await openAdapter()) return 1
  // An iPhone asks only once, and opens the adapter even while Bluetooth is off: this is a refusal for good.
  return platform === 'ios' ? -1 : grantOf((await readGrants()).state)
}
