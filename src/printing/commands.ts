import { encodeGb18030 } from './gb18030'

/** Collects what a receipt printer is told, in the command language that they all speak. Lengths are in dots. */
export function createNew() {
  const bytes: number[] = []
  const tell = (...command: number[]) => {
    for (const byte of command) bytes.push(byte)
  }
  const esc = 0x1b
  const gs = 0x1d
  return {
    init: () => tell(esc, 0x40),
    bold: (on: 0 | 1) => tell(esc, 0x45, on),
    setFontSize: (size: number) => tell(gs, 0x21, size),
    /** 0 left, 1 centred. */
    setSelectJustification: (side: 0 | 1) => tell(esc, 0x61, side),
    rowSpace: (dots: number) => tell(esc, 0x33, dots),
    /** What was typed somewhere could hold commands; only its characters are printed. */
    setText: (text: string) => tell(...encodeGb18030(text.replace(/\p{Cc}/gu, ' '))),
    setPrint: () => tell(0x0a),
    setPrintAndFeed: (dots: number) => tell(esc, 0x4a, dots),
    setAbsolutePrintPosition: (dots: number) => tell(esc, 0x24, dots % 256, Math.trunc(dots / 256)),
    setPrintAndFeedRow: (rows: number) => tell(esc, 0x64, rows),
    getData: () => new Uint8Array(bytes),
  }
}
