/** The firm's colours, as numbers of red, green and blue. */
export interface Theme {
  colorIndexId: number
  primaryRGB: string
  /** The end of a gradient that begins with the first colour. */
  primaryRGB2: string
}

/** The themes to choose from. */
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

/** Makes a colour darker until it has this contrast to white. */
function shade(rgb: string, contrast: number) {
  const parts = rgb.split(',').map(Number)
  // A grey button would look disabled: greys become black.
  if (Math.max(...parts) - Math.min(...parts) < 8) return '38, 38, 38'
  for (let light = 100; light > 0; light--) {
    const darker = parts.map((part) => Math.round((part * light) / 100)).join(', ')
    if (contrastToWhite(darker) >= contrast) return darker
  }
  return '0, 0, 0'
}

/** The colour of texts and outlines. Red is kept for deleting and for debts, so a red theme gets a dark one. */
function textColour(rgb: string) {
  const [red = 0, green = 0, blue = 0] = rgb.split(',').map(Number)
  return red > 3 * Math.max(green, blue) ? '31, 39, 51' : shade(rgb, 5.3)
}

/** The CSS variables of a theme, each dark enough for its use. A very light second colour isn't used. */
export const coloursOf = ({ primaryRGB, primaryRGB2 }: Omit<Theme, 'colorIndexId'>) => ({
  '--primary-rgb': shade(primaryRGB, 3),
  '--primary-deep': `rgb(${shade(primaryRGB, 4.5)})`,
  '--primary-dark': `rgb(${textColour(primaryRGB)})`,
  '--primary-end': `rgb(${shade(contrastToWhite(primaryRGB2) < 1.6 ? primaryRGB : primaryRGB2, 4.5)})`,
})

/** Sets the CSS variables of a theme. The first theme is the style sheet's own. */
export function applyTheme(theme: Theme) {
  const { style } = document.documentElement
  for (const [name, colour] of Object.entries(coloursOf(theme)))
    if (theme.colorIndexId) style.setProperty(name, colour)
    else style.removeProperty(name)
}
