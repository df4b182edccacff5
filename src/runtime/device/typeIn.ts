import { present } from '../overlay'

export interface Question {
  title: string
  placeholder: string
  value?: string
}

/** Asks for one line of text. Empty when the user goes back. */
export async function typeIn(question: Question) {
  const { default: TypeSheet } = await import('./TypeSheet.vue')
  return (await present<string>(TypeSheet, { ...question }).done) ?? ''
}
