import { ref } from 'vue'
import { storage } from '@/runtime/storage'

declare module '@/runtime/storage' {
  interface Stored {
    /** The searched words, the latest first, with "," between. */
    SearchHistory: string
  }
}

/** The words that were searched on this phone. */
export function useHistory() {
  const words = ref(
    String(storage.get('SearchHistory') ?? '')
      .split(',')
      .filter(Boolean),
  )
  function keep(now: string[]) {
    words.value = now
    storage.set('SearchHistory', now.join())
  }
  return {
    words,
    add(text: string) {
      const word = text.replaceAll(',', '')
      if (word && !words.value.includes(word)) keep([word, ...words.value])
    },
    remove: (word: string) => keep(words.value.filter((one) => one !== word)),
    clear: () => keep([]),
  }
}
