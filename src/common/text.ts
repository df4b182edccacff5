/** A text of a reply as it may come: phone numbers and codes are numbers at times, and what is missing is null. */
export type Told = string | number | null | undefined

export const textOf = (value: unknown) => (value === null || value === undefined ? '' : String(value))
