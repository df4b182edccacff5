import { present } from '@/runtime/overlay'
import InputBox from './InputBox.vue'

/** Asks for a text; nothing when the user went back. */
export const askText = (question: { title?: string; placeholder?: string; value?: string; secret?: boolean }) =>
  present<string>(InputBox, question).done
