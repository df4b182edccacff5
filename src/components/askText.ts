import { present } from '@/runtime/overlay'
import InputBox from './InputBox.vue'

export interface TextQuestion {
  title?: string
  placeholder?: string
  value?: string
  secret?: boolean
  /** Called with the text. The box closes only when it gives something. */
  send?: (text: string) => Promise<unknown>
}

/** Asks for a text. Undefined when the user went back. */
export const askText = (question: TextQuestion) => present<string>(InputBox, { ...question }).done
