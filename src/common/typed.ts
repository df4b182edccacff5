/** Figures as they come from a keyboard, a colleague's message or a scanner, turned into plain ones. */

/** A number: "１，２００．５" and "￥1,200.50 " mean what they say. Empty when there is none. */
export function plainFigure(text: string) {
  const plain = text.normalize('NFKC').replace(/。/g, '.').replace(/[−–—]/g, '-')
  return plain.replace(/[^\d.-]/g, '').match(/^-?(\d+\.?\d*|\.\d+)/)?.[0] ?? ''
}

/** A phone number without the blanks inside. What else was written, like an extension, stays; so do two numbers. */
export function plainPhone(text: string) {
  const plain = text
    .normalize('NFKC')
    .replace(/[−–—]/g, '-')
    .replace(/[\p{Cf}。·]/gu, '')
    .trim()
  const joined = plain.replace(/\s/g, '')
  return joined.replace(/\D/g, '').length > 15 ? plain : joined
}

/** Words to look for: letters and digits as the records have them, and nothing that can't be seen. */
export const plainWords = (text: string) =>
  text
    .replace(/[０-９Ａ-Ｚａ-ｚ－　]/g, (sign) => sign.normalize('NFKC'))
    .replace(/\p{Cf}/gu, '')
    .trim()
