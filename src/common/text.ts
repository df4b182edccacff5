/** A text of a reply as it may come: phone numbers and codes are numbers at times, and what is missing is null. */
export type Told = string | number | null | undefined

export const textOf = (value: unknown) => (value === null || value === undefined ? '' : String(value))

/** Codes come as text or as a number; a missing one is an empty one. */
export const isSameCode = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** Whether a code is what somebody has typed or scanned: keyboards of computers write small letters. */
export const isCalled = (code: unknown, word: unknown) =>
  textOf(code).trim().toLowerCase() === textOf(word).trim().toLowerCase()

/** Nobody who searches a list minds capitals, or a blank around the word. */
export const contains = (text: Told, word: string) => textOf(text).toLowerCase().includes(word.trim().toLowerCase())

/** False for nothing and an empty text; 0 says something. */
export const isGiven = (value: unknown) => value !== undefined && value !== null && value !== ''

/**
 * Whether a switch, a kind or a state has this value. Some backends write numbers, some write texts; a switch that was
 * tapped is true or false.
 */
export const is = (value: unknown, wanted: string | number) =>
  textOf(typeof value === 'boolean' ? Number(value) : value) === String(wanted)
