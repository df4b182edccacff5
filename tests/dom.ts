import { config, enableAutoUnmount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, afterEach, beforeEach, vi } from 'vitest'
import { installApi } from '@/api/host'
import { installHelpers } from '@/common/install'
import { stack } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'

/** What unit tests find: an app that has just started, with nobody signed in. */
beforeEach(() => {
  storage.reset()
  localStorage.clear()
  stack.splice(0)
  const pinia = createPinia()
  setActivePinia(pinia)
  installApi(useStore())
  config.global.plugins = [pinia, installHelpers]
})
enableAutoUnmount(afterEach)

/** By itself it gives up after a second, which a busy machine needs for less. */
const { waitFor } = vi
vi.waitFor = (look, options = 30_000) => waitFor(look, options)

/** jsdom lays nothing out; lists load only where they are visible. */
Object.defineProperty(HTMLElement.prototype, 'offsetParent', {
  configurable: true,
  get(this: HTMLElement) {
    return this.parentElement
  },
})
globalThis.IntersectionObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
} as unknown as typeof IntersectionObserver
window.matchMedia ??= (media) => Object.assign(new EventTarget(), { media, matches: false }) as MediaQueryList

/** A frame that a component asked for is never drawn when it's gone. */
let test = 0
const planFrame = window.requestAnimationFrame
globalThis.requestAnimationFrame = (draw) => {
  const planned = test
  return planFrame((time) => {
    if (planned === test) draw(time)
  })
}
afterEach(() => {
  test++
})
afterAll(() => {
  globalThis.requestAnimationFrame = planFrame
})
