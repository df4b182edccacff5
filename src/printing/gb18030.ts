/** The bytes of each character. Browsers can only decode GB18030, so the table is made with their decoder. */
let codes: Map<string, number[]> | undefined

const span = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_one, place) => from + place)
const leads = span(0x81, 0xfe)
const digits = span(0x30, 0x39)

function makeTable() {
  const pairs = leads.flatMap((lead) => [...span(0x40, 0x7e), ...span(0x80, 0xfe)].map((last) => [lead, last]))
  const rare = span(0x81, 0x84)
    .flatMap((lead) =>
      digits.flatMap((two) => leads.flatMap((three) => digits.map((last) => [lead, two, three, last]))),
    )
    .slice(0, 39_420)
  const found = new Map<string, number[]>()
  for (const list of [rare, pairs]) {
    const text = new TextDecoder('gb18030').decode(new Uint8Array(list.flat()))
    for (const [place, bytes] of list.entries()) found.set(text[place]!, bytes)
  }
  return found
}

/** The code of a character above 0xffff, such as an emoji. These are numbered in their order. */
function farCode(char: string) {
  const place = char.codePointAt(0)! - 0x10000
  return [
    0x90 + Math.trunc(place / 12_600),
    0x30 + (Math.trunc(place / 1260) % 10),
    0x81 + (Math.trunc(place / 10) % 126),
    0x30 + (place % 10),
  ]
}

/** Encodes a text for printers. */
export function encodeGb18030(text: string) {
  codes ??= makeTable()
  const known = codes
  return [...text].flatMap((char) => {
    const code = char.codePointAt(0)!
    if (code < 0x80) return code
    return code > 0xffff ? farCode(char) : (known.get(char) ?? 0x3f)
  })
}
