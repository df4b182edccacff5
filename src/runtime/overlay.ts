import { type AppContext, type Component, h, render } from 'vue'
import { nextPlace } from './layers'

/** Draws what lies above the pages: the scanner, a question for a text, the question for an update. */
let context: AppContext | null = null
export function setAppContext(app: AppContext) {
  context = app
}

/**
 * Shows a component above everything until it emits `done`, and gives what it was done with; nothing when it was
 * closed from outside.
 */
export function present<Result = unknown>(component: Component, props: Record<string, unknown> = {}) {
  const place = document.createElement('div')
  place.style.cssText = `position: relative; z-index: ${nextPlace()}`
  document.body.append(place)
  let end: (result?: Result) => void = () => {}
  const done = new Promise<Result | undefined>((resolve) => {
    end = (result) => {
      render(null, place)
      place.remove()
      resolve(result)
    }
  })
  const node = h(component, { ...props, onDone: end })
  node.appContext = context
  render(node, place)
  return { done, close: () => end() }
}
