import { Capacitor } from '@capacitor/core'
import { callPlugin } from './plugins'

/** What any phone, and most of it any browser, does when asked. */

export const platform = Capacitor.getPlatform() as 'android' | 'ios' | 'web'
export const isIos = platform === 'ios' || /iPhone|iPad/.test(navigator.userAgent)

/** What is known of the phone and its screen, with lengths in points. */
export const readSystem = () => ({
  platform: isIos ? ('ios' as const) : platform,
  language: navigator.language,
  pixelRatio: devicePixelRatio,
  screenWidth: screen.width,
  screenHeight: screen.height,
  windowWidth: innerWidth,
  windowHeight: innerHeight,
})

/** Opens the phone's dialler with the number; the call is the user's own step. False when there is nothing to dial. */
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
/** Older web views have no clipboard of their own. */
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

/** Empty where the phone doesn't let the app look. A phone's web view never does; the phone itself may. */
export async function readClipboard() {
  if (platform === 'web') return (await navigator.clipboard?.readText?.().catch(() => '')) ?? ''
  return (await callPlugin<{ value?: string }>('Clipboard', 'read'))?.value ?? ''
}

/** Colours the phone's own bar above the app; its words are dark or white. */
export function colourBar(paper: string, hasDarkWords: boolean) {
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', paper)
  callPlugin('StatusBar', 'setStyle', { style: hasDarkWords ? 'LIGHT' : 'DARK' })
}

export const vibrate = (time = 15) => navigator.vibrate?.(time) ?? false

/** The system's page with this app's permissions; only the Bluetooth plugin knows the way there on Android. */
export async function openAppSettings() {
  if (platform === 'web') return
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openAppSettings().catch((error) => console.error('settings', error))
}
