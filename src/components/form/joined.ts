/** Records keep several values in one text, with "," between them. */
export const parts = (text: unknown) =>
  String(text ?? '')
    .split(',')
    .filter(Boolean)

/** The text when these are chosen of what is offered. Values that nobody offers here stay in it. */
export const joined = (text: unknown, offered: readonly string[], chosen: readonly string[]) =>
  [...offered.filter((part) => chosen.includes(part)), ...parts(text).filter((part) => !offered.includes(part))].join(
    ',',
  )
