import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { useSweepEffect } from '@/common/useSweepEffect'
import { readCode } from '@/components/readCode'
import { onHardwareScan, scanCode } from '@/runtime/device/scanner'
import { setAppContext } from '@/runtime/overlay'
import { Page, pageKey, stack } from '@/runtime/pages'

beforeAll(() => setAppContext(createApp({})._context))
afterEach(() => {
  document.body.innerHTML = ''
})

async function answer(text: string | undefined) {
  const field = await vi.waitFor(() => {
    const input = document.querySelector<HTMLInputElement>('.van-popup input')
    expect(input).toBeTruthy()
    return input!
  })
  if (text === undefined) return document.querySelector<HTMLElement>('.van-popup__close-icon')?.click()
  field.value = text
  field.dispatchEvent(new Event('input'))
  field.form?.dispatchEvent(new Event('submit', { cancelable: true }))
}

test('without a camera the code is typed', async () => {
  const code = scanCode()
  await answer(' 04465-33471 ')
  expect(await code).toBe('04465-33471')
})

test('nobody waits for a code that does not come', async () => {
  const code = scanCode()
  await answer(undefined)
  expect(await code).toBe('')
  const vin = useSweepEffect('1')
  await answer(undefined)
  expect(await vin).toBe('')
  expect(await useSweepEffect(9)).toBe('')
})

/** Types into whatever has the focus, with the same pause before each key. */
function type(keys: string[], pause: number, field?: HTMLInputElement) {
  let now = type.clock + 1000
  for (const key of keys) {
    now += pause
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    Object.defineProperty(event, 'timeStamp', { value: now })
    ;(field ?? document.body).dispatchEvent(event)
    if (field && key.length === 1) field.value += key
  }
  type.clock = now
}
type.clock = 0

function listen() {
  const page = new Page('pages/inventory/inventory', {})
  stack.push(page)
  const heard = vi.fn()
  const component = { setup: () => onHardwareScan(heard), render: () => null }
  const wrapper = mount(component, { global: { provide: { [pageKey as symbol]: page } } })
  return { heard, close: () => wrapper.unmount() }
}

test('a terminal scanner reaches the page on top, and no field', () => {
  const below = listen()
  const { heard, close } = listen()
  const field = document.body.appendChild(document.createElement('input'))
  field.value = '12'
  type([...'F12F12A-F12', 'Enter'], 5, field)
  expect(heard.mock.calls).toEqual([['A-F12']])
  expect(below.heard).not.toHaveBeenCalled()
  expect(field.value).toBe('12')

  type([...'ABC', 'Enter'], 150, field)
  expect(heard).toHaveBeenCalledTimes(1)
  expect(field.value).toBe('12ABC')

  close()
  type([...'ABC', 'Enter'], 5)
  expect(heard).toHaveBeenCalledTimes(1)
  below.close()
})

test('two taps scan once, and the next one scans again', async () => {
  setActivePinia(createPinia())
  for (const code of ['1', '2']) {
    const read = [readCode(), readCode()]
    await answer(code)
    expect(await Promise.all(read)).toEqual([code, ''])
  }
})
