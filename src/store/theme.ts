/** The firm's colours: numbers of red, green and blue, as the backend's settings know them. */

export interface Theme {
  colorIndexId: number
  primaryRGB: string
  /** Where a gradient ends that begins with the first. */
  primaryRGB2: string
}

/** What a firm can choose from. */
export const themes: Theme[] = [
  ['15, 148, 255', '169, 47, 245'],
  ['255, 119, 0', '255, 226, 48'],
  ['97, 89, 236', '146, 139, 251'],
  ['22, 152, 26', '0, 211, 0'],
  ['3, 63, 178', '3, 182, 245'],
  ['255, 51, 1', '255, 94, 39'],
  ['38, 38, 38', '62, 62, 62'],
  ['255, 255, 255', '255, 255, 255'],
].map(([primaryRGB = '', primaryRGB2 = ''], colorIndexId) => ({ primaryRGB, primaryRGB2, colorIndexId }))

/** How bright a colour looks, from 0 to 1. */
function brightness(rgb: number[]) {
  const [red = 0, green = 0, blue = 0] = rgb.map((part) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
export const contrastToWhite = (rgb: string) => 1.05 / (brightness(rgb.split(',').map(Number)) + 0.05)

/** The colour itself where it stands out enough against white, otherwise the first darker one that does. */
function shade(rgb: string, contrast: number) {
  const parts = rgb.split(',').map(Number)
  // A grey button looks locked: what has no colour is black.
  if (Math.max(...parts) - Math.min(...parts) < 8) return '38, 38, 38'
  for (let light = 100; light > 0; light--) {
    const darker = parts.map((part) => Math.round((part * light) / 100)).join(', ')
    if (contrastToWhite(darker) >= contrast) return darker
  }
  return '0, 0, 0'
}

/** Words and outlines. Red ones say what deletes and what is owed: a firm in red has dark ones. */
function wordsIn(rgb: string) {
  const [red = 0, green = 0, blue = 0] = rgb.split(',').map(Number)
  return red > 3 * Math.max(green, blue) ? '31, 39, 51' : shade(rgb, 5.3)
}

/** The style sheet's colours that follow the firm's, each dark enough for its use. A dark yellow would be mud. */
export const coloursOf = ({ primaryRGB, primaryRGB2 }: Omit<Theme, 'colorIndexId'>) => ({
  '--primary-rgb': shade(primaryRGB, 3),
  '--primary-deep': `rgb(${shade(primaryRGB, 4.5)})`,
  '--primary-dark': `rgb(${wordsIn(primaryRGB)})`,
  '--primary-end': `rgb(${shade(contrastToWhite(primaryRGB2) < 1.6 ? primaryRGB : primaryRGB2, 4.5)})`,
})

/** Puts the firm's colours on; the first theme is that of the style sheet itself. */
export function wear(theme: Theme) {
  const { style } = document.documentElement
  for (const [name, colour] of Object.entries(coloursOf(theme)))
    if (theme.colorIndexId) style.setProperty(name, colour)
    else style.removeProperty(name)
}
