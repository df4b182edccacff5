import { present } from '../overlay'

export interface Question {
  title: string
  placeholder: string
  value?: string
}

/** What can't be read by camera is typed. Empty when the user went back. */
export async function typeIn(question: Question) {
  const { default: TypeSheet } = await import('./TypeSheet.vue')
  return (await present<string>(TypeSheet, { ...question }).done) ?? ''
}
