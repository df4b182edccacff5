import { encode } from 'uqr'
import { fetchFile } from '@/runtime/device/files'

/** Draws posters: boxes, texts, pictures and QR codes on a canvas. */

interface Box {
  x: number
  y: number
  w: number
  h: number
}
export type PosterItem =
  | ({ kind: 'box'; colour: string; radius?: number } & Box)
  /** White and centred. */
  | { kind: 'text'; text: string; size: number; y: number; lines?: number }
  | ({ kind: 'picture'; url: string; radius?: number } & Box)
  | ({ kind: 'code'; text: string } & Box)

/** Pixels for each unit of length. */
const density = 2

function outline(canvas: CanvasRenderingContext2D, { x, y, w, h }: Box, radius = 0) {
  canvas.beginPath()
  canvas.moveTo(x + radius, y)
  canvas.arcTo(x + w, y, x + w, y + h, radius)
  canvas.arcTo(x + w, y + h, x, y + h, radius)
  canvas.arcTo(x, y + h, x, y, radius)
  canvas.arcTo(x, y, x + w, y, radius)
  canvas.closePath()
}

/** Loads a picture as a file. With one that is linked from another server, the canvas couldn't be read. */
async function load(url: string) {
  const address = URL.createObjectURL(await fetchFile(url))
  try {
    return await new Promise<HTMLImageElement>((resolve, reject) => {
      const picture = new Image()
      picture.onload = () => resolve(picture)
      picture.onerror = () => reject(new Error(`not a picture: ${url}`))
      picture.src = address
    })
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Breaks a text into lines that fit the width. What is left after `most` lines is cut off. */
function wrap(canvas: CanvasRenderingContext2D, text: string, width: number, most: number) {
  const lines = ['']
  for (const char of text) {
    const line = lines[lines.length - 1] + char
    if (canvas.measureText(line).width <= width) lines[lines.length - 1] = line
    else if (lines.length === most) break
    else lines.push(char)
  }
  return lines
}

async function draw(canvas: CanvasRenderingContext2D, width: number, item: PosterItem) {
  if (item.kind === 'box') {
    canvas.fillStyle = item.colour
    outline(canvas, item, item.radius)
    canvas.fill()
  } else if (item.kind === 'text') {
    canvas.fillStyle = '#fff'
    canvas.font = `500 ${item.size}px sans-serif`
    canvas.textAlign = 'center'
    canvas.textBaseline = 'top'
    wrap(canvas, item.text, width - 60, item.lines ?? 1).forEach((line, place) => {
      canvas.fillText(line, width / 2, item.y + place * item.size * 1.5)
    })
  } else if (item.kind === 'picture') {
    const picture = await load(item.url)
    canvas.save()
    outline(canvas, item, item.radius)
    canvas.clip()
    canvas.drawImage(picture, item.x, item.y, item.w, item.h)
    canvas.restore()
  } else {
    const { data, size } = encode(item.text)
    const dot = item.w / size
    canvas.fillStyle = '#000'
    data.forEach((row, y) => {
      row.forEach((dark, x) => {
        if (dark) canvas.fillRect(item.x + x * dot, item.y + y * dot, dot + 0.5, dot + 0.5)
      })
    })
  }
}

/** Gives the poster as a data address. Rejects when a part of it can't be drawn. */
export async function drawPoster(width: number, height: number, items: PosterItem[]) {
  const sheet = document.createElement('canvas')
  sheet.width = width * density
  sheet.height = height * density
  const canvas = sheet.getContext('2d')
  if (!canvas) throw new Error('no canvas')
  canvas.scale(density, density)
  for (const item of items) await draw(canvas, width, item)
  return sheet.toDataURL('image/png')
}
