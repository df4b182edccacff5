import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { useSweepEffect } from '@/common/useSweepEffect'
import { readCode } from '@/components/readCode'
import { scanCode } from '@/runtime/device/scanner'
import { setAppContext } from '@/runtime/overlay'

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

test('two taps scan once, and the next one scans again', async () => {
  setActivePinia(createPinia())
  for (const code of ['1', '2']) {
    const read = [readCode(), readCode()]
    await answer(code)
    expect(await Promise.all(read)).toEqual([code, ''])
  }
})
