import { encodeGb18030 } from './gb18030'

/** Collects commands for a receipt printer, in the language that all of them know. Lengths are in dots. */
export function createNew() {
  const bytes: number[] = []
  const add = (...command: number[]) => {
    for (const byte of command) bytes.push(byte)
  }
  const esc = 0x1b
  const gs = 0x1d
  return {
    init: () => add(esc, 0x40),
    bold: (on: 0 | 1) => add(esc, 0x45, on),
    setFontSize: (size: number) => add(gs, 0x21, size),
    /** 0 left, 1 centred. */
    setSelectJustification: (side: 0 | 1) => add(esc, 0x61, side),
    rowSpace: (dots: number) => add(esc, 0x33, dots),
    /** Removes control characters: a typed text could contain commands. */
    setText: (text: string) => add(...encodeGb18030(text.replace(/\p{Cc}/gu, ' '))),
    setPrint: () => add(0x0a),
    setPrintAndFeed: (dots: number) => add(esc, 0x4a, dots),
    setAbsolutePrintPosition: (dots: number) => add(esc, 0x24, dots % 256, Math.trunc(dots / 256)),
    setPrintAndFeedRow: (rows: number) => add(esc, 0x64, rows),
    getData: () => new Uint8Array(bytes),
  }
}
