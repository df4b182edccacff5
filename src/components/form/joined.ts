/** Splits a text in which a record keeps several values, with "," between them. */
export const parts = (text: unknown) =>
  String(text ?? '')
    .split(',')
    .filter(Boolean)

/** Joins the chosen values. Values of the old text that aren't among the offered ones stay in it. */
export const joined = (text: unknown, offered: readonly string[], chosen: readonly string[]) =>
  [...offered.filter((part) => chosen.includes(part)), ...parts(text).filter((part) => !offered.includes(part))].join(
    ',',
  )
