import { platform } from '@/runtime/device/phone'
import { present } from '@/runtime/overlay'
import { storage } from '@/runtime/storage'

declare module '@/runtime/storage' {
  interface Stored {
    /** The phone's owner has agreed to how the app treats personal data. */
    hasConsented: boolean
  }
}

/** Asks for the consent, once, on Android. Called before anything is collected, sent or registered. */
export async function askConsent() {
  if (platform !== 'android' || storage.get('hasConsented')) return
  const { default: ConsentPrompt } = await import('./ConsentPrompt.vue')
  await present(ConsentPrompt).done
  storage.set('hasConsented', true)
}
