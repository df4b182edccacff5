import { Capacitor } from '@capacitor/core'
import { callPlugin } from './plugins'

/** Small things that every phone can do, and most browsers, too. */

export const platform = Capacitor.getPlatform() as 'android' | 'ios' | 'web'
export const isIos = platform === 'ios' || /iPhone|iPad/.test(navigator.userAgent)

/** The phone and its screen, with lengths in points. */
export const readSystem = () => ({
  platform: isIos ? ('ios' as const) : platform,
  language: navigator.language,
  pixelRatio: devicePixelRatio,
  screenWidth: screen.width,
  screenHeight: screen.height,
  windowWidth: innerWidth,
  windowHeight: innerHeight,
})

/** Opens the phone's dialler with the number; the user makes the call. False when there is nothing to dial. */
export async function dialPhone(number: string) {
  const signs = number.replace(/[^\d+*#,]/g, '')
  if (signs) location.href = `tel:${signs}`
  return signs !== ''
}

/** Opens a web address outside the app. Anything else is refused: it could run code. */
export function openLink(url: string) {
  if (!/^https?:\/\//i.test(url)) return false
  window.open(url, '_blank', 'noopener,noreferrer')
  return true
}

export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyBySelection(text)
  }
}
/** For older web views without `navigator.clipboard`. */
function copyBySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

/** Empty when it may not be read. A phone's web view never may; the plugin may. */
export async function readClipboard() {
  if (platform === 'web') return (await navigator.clipboard?.readText?.().catch(() => '')) ?? ''
  return (await callPlugin<{ value?: string }>('Clipboard', 'read'))?.value ?? ''
}

/** Colours the phone's status bar above the app. */
export function colourBar(paper: string, hasDarkWords: boolean) {
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', paper)
  callPlugin('StatusBar', 'setStyle', { style: hasDarkWords ? 'LIGHT' : 'DARK' })
}

export const vibrate = (time = 15) => navigator.vibrate?.(time) ?? false

/** Opens the system's page with this app's permissions. On Android only the Bluetooth plugin can do that. */
export async function openAppSettings() {
  if (platform === 'web') return
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openAppSettings().catch((error) => console.error('settings', error))
}
