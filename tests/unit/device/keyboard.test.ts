import { expect, test, vi } from 'vitest'
import { followKeyboard } from '@/runtime/keyboard'

test('a document that the keyboard has pushed up comes back; who has zoomed in may look around', () => {
  const view = Object.assign(new EventTarget(), { height: 800, width: 390, scale: 1, offsetTop: 0 })
  vi.stubGlobal('visualViewport', view)
  const scrollTo = vi.spyOn(window, 'scrollTo').mockReturnValue()
  const heights: number[] = []
  followKeyboard((height) => heights.push(height))
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()

  Object.assign(view, { height: 460, offsetTop: 300 })
  view.dispatchEvent(new Event('scroll'))
  view.dispatchEvent(new Event('resize'))
  expect(scrollTo.mock.calls).toEqual([[0, 0]])
  expect(heights).toEqual([340])
  expect(document.documentElement.style.getPropertyValue('--visible-height')).toBe('460px')

  Object.assign(view, { scale: 2 })
  view.dispatchEvent(new Event('scroll'))
  expect(scrollTo).toHaveBeenCalledTimes(1)
  field.remove()
  vi.unstubAllGlobals()
})

test('a phone that is turned while somebody types still has its keyboard open', () => {
  const view = Object.assign(new EventTarget(), { height: 800, width: 390, scale: 1, offsetTop: 0 })
  vi.stubGlobal('visualViewport', view)
  const heights: number[] = []
  followKeyboard((height) => heights.push(height))
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  for (const size of [
    { height: 460, width: 390 },
    { height: 180, width: 800 },
    { height: 390, width: 800 },
  ]) {
    Object.assign(view, size)
    view.dispatchEvent(new Event('resize'))
  }
  expect(heights).toEqual([340, 210, 0])
  expect(document.documentElement.className).toBe('')
  field.remove()
  vi.unstubAllGlobals()
})
