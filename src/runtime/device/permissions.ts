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
 * Asks Android. Pictures come through the system's own chooser and calls through the dialler, which need no permission;
 * other systems ask by themselves at the moment of use.
 */
export async function askPermission(name: PermissionName): Promise<Grant> {
  if (platform !== 'android') return 1
  if (name === 'BLUETOOTH_CONNECT') return askBluetooth()
  if (name !== 'CAMERA') return 1
  const { Camera } = await import('@capacitor/camera')
  return grantOf((await Camera.requestPermissions({ permissions: ['camera'] })).camera)
}

async function askBluetooth() {
  const { openAdapter, readGrants } = await import('./bluetooth')
  return (await openAdapter()) ? 1 : grantOf((await readGrants()).state)
}
