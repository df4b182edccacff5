import { platform } from '@/runtime/device/phone'
import { present } from '@/runtime/overlay'
import { storage } from '@/runtime/storage'

declare module '@/runtime/storage' {
  interface Stored {
    /** The phone's owner has agreed to how the app treats personal data. */
    hasConsented: boolean
  }
}

/** On Android nothing is collected, sent or registered before the phone's owner has agreed to it, once. */
export async function askConsent() {
  if (platform !== 'android' || storage.get('hasConsented')) return
  const { default: ConsentPrompt } = await import('./ConsentPrompt.vue')
  await present(ConsentPrompt).done
  storage.set('hasConsented', true)
}
