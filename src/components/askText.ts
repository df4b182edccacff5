import { present } from '@/runtime/overlay'
import InputBox from './InputBox.vue'

export interface TextQuestion {
  title?: string
  placeholder?: string
  value?: string
  secret?: boolean
  /** The box stays open, with what was typed, until this has worked. */
  send?: (text: string) => Promise<unknown>
}

/** Asks for a text; nothing when the user went back. */
export const askText = (question: TextQuestion) => present<string>(InputBox, { ...question }).done
