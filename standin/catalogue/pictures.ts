/** Pictures of the catalogue, drawn when somebody looks at them. Their address says what they show. */

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="sans-serif" text-anchor="middle">${content}</svg>`
const colours = ['#28548f', '#8f3b28', '#2e7d5b', '#5b3f8c', '#8a6a1f', '#33424f']
const numberOf = (text: string) => [...text].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)

const drawn: Record<string, (name: string) => string> = {
  brand: (name) =>
    svg(
      96,
      96,
      `<circle cx="48" cy="48" r="44" fill="${colours[numberOf(name) % colours.length]}"/><circle cx="48" cy="48" r="38" fill="none" stroke="#fff" stroke-width="2"/><text x="48" y="60" fill="#fff" font-size="34">${name.slice(0, 1)}</text>`,
    ),
}

const addressOf = (kind: string, name: string, origin: string) =>
  `${origin}/pictures/${kind}/${encodeURIComponent(name)}.svg`
export const brandPicture = (origin: string, name: string) => addressOf('brand', name, origin)

export function drawPicture(path: string) {
  const [, kind = '', name = ''] = /^pictures\/(\w+)\/([^/<&]+)\.svg$/.exec(decodeURIComponent(path)) ?? []
  return drawn[kind]?.(name)
}
