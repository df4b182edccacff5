import { afterEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { pickPictures } from '@/runtime/device/pictures'
import { setAppContext } from '@/runtime/overlay'

afterEach(() => vi.unstubAllGlobals())

test('who takes long over the first question for the camera opens it with another tap', async () => {
  setAppContext(createApp({})._context)
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { userActivation: { isActive: false } }))
  const opened = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  pickPictures({ source: 'camera', mayTake: async () => true })
  const button = await vi.waitFor(() => {
    const found = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '拍照')
    expect(found).toBeTruthy()
    return found!
  })
  expect(opened).not.toHaveBeenCalled()
  button.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await vi.waitFor(() => expect(opened).toHaveBeenCalled())
})
