import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { logout } from '@/session/session'
import { useStore } from '@/store'
import { coloursOf, contrastToWhite, themes } from '@/store/theme'

test.each(themes)('theme $colorIndexId can be read: white on it, and its words on white', (theme) => {
  const { '--primary-rgb': primary, ...others } = coloursOf(theme)
  // Icons and lines need less than words.
  expect(contrastToWhite(primary)).toBeGreaterThanOrEqual(3)
  for (const colour of Object.values(others))
    expect(contrastToWhite(colour.replace(/[^\d,]/g, ''))).toBeGreaterThanOrEqual(4.5)
})

test('a firm without a colour has black buttons: grey ones look locked', () => {
  expect(coloursOf(themes[7]!)['--primary-deep']).toBe('rgb(38, 38, 38)')
})

test('a firm in red has dark words: red ones say what deletes', () => {
  expect(coloursOf(themes[5]!)['--primary-dark']).toBe('rgb(31, 39, 51)')
})

test("the firm's theme is worn at once, after a restart, and until somebody signs out", async () => {
  const worn = () => document.documentElement.style.getPropertyValue('--primary-rgb')
  useStore().setThemeColor(themes[4]!)
  await nextTick()
  expect(worn()).toBe('3, 63, 178')
  document.documentElement.removeAttribute('style')
  setActivePinia(createPinia())
  expect(useStore()).toMatchObject(themes[4]!)
  expect(worn()).toBe('3, 63, 178')
  logout()
  await nextTick()
  expect([worn(), useStore().colorIndexId]).toEqual(['', 0])
})
