/** Pictures of the catalogue, drawn when somebody looks at them. Their address says what they show. */

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="sans-serif" text-anchor="middle">${content}</svg>`
const colours = ['#28548f', '#8f3b28', '#2e7d5b', '#5b3f8c', '#8a6a1f', '#33424f']
const numberOf = (text: string) => [...text].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
const line = 'fill="none" stroke="#39465a" stroke-width="3"'

/** Shapes of parts, each in a square of 100. */
const shapes = [
  'M30 25h40v50H30zM35 25v-6h30v6M38 32v36M46 32v36M54 32v36M62 32v36',
  'M50 18v12M42 30h16v40H42zM46 70v14h8V70M38 40h24M38 50h24M38 60h24',
  'M50 20a30 30 0 1 0 .1 0M50 40a10 10 0 1 0 .1 0',
  'M25 38h50v36H25zM32 38v-7h10v7M58 38v-7h10v7M34 54h10M56 54h10M61 49v10',
  'M18 62q32-30 64 0l-6 12q-26-20-52 0z',
  'M50 22v56M26 36l48 28M26 64l48-28M50 34a16 16 0 1 0 .1 0',
  'M36 30h28l6 12v38H30V42zM44 30v-9h12v9M30 54h40',
  'M34 26l32 0 14 24-14 24H34L20 50zM50 38a12 12 0 1 0 .1 0',
]
/** What a part is called often tells what it looks like. */
const looks: [word: RegExp, place: number][] = [
  [/滤/, 0],
  [/火花塞/, 1],
  [/盘|轴承/, 2],
  [/电池/, 3],
  [/片|卡扣/, 4],
  [/差速器|减速器/, 7],
  [/油|液/, 6],
]
const shapeOf = (name: string) => looks.find(([word]) => word.test(name))?.[1] ?? numberOf(name)
const shape = (place: number, x: number, y: number, size: number) =>
  `<path transform="translate(${x} ${y}) scale(${size / 100})" ${line} d="${shapes[place % shapes.length]}"/>`

const width = 1500
/** Few parts are drawn large. */
function cellsFor(count: number) {
  const columns = Math.min(Math.max(Math.ceil(Math.sqrt(count)), 3), 8)
  const size = width / columns
  return { columns, size, height: size * 0.96 }
}
/** Where the numbers stand on a diagram with so many parts. */
export function placesOn(count: number) {
  const { columns, size, height } = cellsFor(count)
  return Array.from({ length: count }, (_, place) => ({
    x: Math.round(((place % columns) + 0.2) * size),
    y: Math.round((Math.floor(place / columns) + 0.25 + (place % 2) * 0.12) * height),
  }))
}

function drawDiagram(count: number) {
  const { columns, size, height } = cellsFor(count)
  const unit = size / 188
  const radius = Math.min(21 * unit, 44)
  const parts = placesOn(count).map(
    ({ x, y }, place) =>
      `${shape(place * 3 + (place >> 3), x + 30 * unit, y + 8 * unit, 120 * unit)}<path ${line} d="M${x} ${y}l${50 * unit} ${36 * unit}"/><circle cx="${x}" cy="${y}" r="${radius}" fill="#fff" stroke="#39465a" stroke-width="2"/><text x="${x}" y="${y + radius * 0.42}" font-size="${radius * 1.2}">${place + 1}</text>`,
  )
  return svg(width, Math.ceil(Math.ceil(count / columns) * height) + 60, parts.join(''))
}

const drawn: Record<string, (name: string) => string> = {
  brand: (name) =>
    svg(
      96,
      96,
      `<circle cx="48" cy="48" r="44" fill="${colours[numberOf(name) % colours.length]}"/><circle cx="48" cy="48" r="38" fill="none" stroke="#fff" stroke-width="2"/><text x="48" y="60" fill="#fff" font-size="34">${name.slice(0, 1)}</text>`,
    ),
  group: (code) => svg(200, 160, shape(numberOf(code), 20, 10, 100) + shape(numberOf(code) + 3, 90, 50, 90)),
  part: (name) => svg(200, 200, shape(shapeOf(name), 20, 20, 160)),
  car: (model) =>
    svg(
      300,
      200,
      `<path fill="${colours[numberOf(model) % colours.length]}" d="M20 130q4-34 50-38l30-34h90l44 36q40 6 46 36v16H20z"/><path fill="#dfe8f2" d="M84 92l24-26h38v26zM154 66h32l32 26h-64z"/><g fill="#1f2733" stroke="#fff" stroke-width="5"><circle cx="82" cy="146" r="23"/><circle cx="222" cy="146" r="23"/></g>`,
    ),
  diagram: (count) => drawDiagram(Math.min(Number(count) || 0, 200)),
}

const pathOf = (kind: string, name: string | number) => `pictures/${kind}/${encodeURIComponent(name)}.svg`
const addressed = (kind: string) => (origin: string, name: string | number) => `${origin}/${pathOf(kind, name)}`
export const brandPicture = addressed('brand')
export const groupPicture = addressed('group')
export const carPicture = addressed('car')
export const diagramPicture = addressed('diagram')
/** Parts name the host of their pictures apart. */
export const partPicture = (pid: string) => pathOf('part', pid)

export function drawPicture(path: string) {
  const [, kind = '', name = ''] = /^pictures\/(\w+)\/([^/<&]+)\.svg$/.exec(decodeURIComponent(path)) ?? []
  return drawn[kind]?.(name)
}
