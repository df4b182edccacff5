import './paper.css'

/**
 * What a finger swipes, a mouse drags and arrows turn; wheels turn with its own wheel. The kit's controls know only
 * fingers: there the mouse is one, and so are the keys.
 */

/** What listens to fingers and has no other way. */
const swiped = '.van-swipe, .van-picker-column, .van-slider__button, [data-drags]'
/** A hand shakes a little while it clicks. */
const reach = 5

/** A row whose end lies beyond the edge. */
function stripAt(target: Element) {
  for (let place: Element | null = target; place && !place.matches('.page-scroll'); place = place.parentElement)
    if (place.scrollWidth > place.clientWidth && /auto|scroll/.test(getComputedStyle(place).overflowX)) return place
  return undefined
}

/** One step for each notch; touch pads report many small ones. */
const notch = 50
let turned = 0
function turnWheel(wheel: Element, by: number) {
  turned += by
  if (Math.abs(turned) < notch) return
  const steps = Math.sign(turned) * Math.max(1, Math.floor(Math.abs(turned) / (2 * notch)))
  turned = 0
  const entries = [...wheel.querySelectorAll<HTMLElement>('.van-picker-column__item')]
  const now = entries.findIndex((entry) => entry.ariaSelected === 'true')
  entries[Math.min(Math.max(now + steps, 0), entries.length - 1)]?.click()
}

interface Place {
  clientX: number
  clientY: number
}
function touch(
  type: 'touchstart' | 'touchmove' | 'touchend',
  target: Element | undefined,
  { clientX, clientY }: Place,
) {
  const finger = { identifier: 0, target, clientX, clientY }
  const touches = type === 'touchend' ? [] : [finger]
  const event = new Event(type, { bubbles: true, cancelable: true })
  target?.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
}

const trackOf = (swipe?: Element | null) => swipe?.querySelector<HTMLElement>('.van-swipe__track')
/** Each as a finger would that goes over most of it. */
function turnPages(track: HTMLElement, pages: number) {
  const width = track.parentElement!.clientWidth
  const [start, end] = pages > 0 ? [width, width / 4] : [width / 4, width]
  for (let turned = 0; turned < Math.abs(pages); turned++) {
    touch('touchstart', track, { clientX: start, clientY: 0 })
    touch('touchmove', track, { clientX: end, clientY: 0 })
    touch('touchend', track, { clientX: end, clientY: 0 })
  }
}

export function followGestures() {
  let start: { x: number; y: number } | undefined
  let isMoved = false
  let finger: Element | undefined
  let strip: Element | undefined

  function letGo(event: PointerEvent) {
    if (start) touch('touchend', finger, event)
    start = undefined
  }
  addEventListener('pointerdown', (event) => {
    if (event.pointerType !== 'mouse' || event.button) return
    const target = event.target as Element
    start = { x: event.clientX, y: event.clientY }
    isMoved = false
    finger = target.closest(swiped) ? target : undefined
    strip = finger ? undefined : stripAt(target)
    touch('touchstart', finger, event)
  })
  addEventListener('pointermove', (event) => {
    if (!start) return
    // The button was let go outside the window.
    if (!event.buttons) return letGo(event)
    isMoved ||= Math.hypot(event.clientX - start.x, event.clientY - start.y) > reach
    if (!isMoved) return
    touch('touchmove', finger, event)
    // Some glide to where they are sent, and would lag behind.
    strip?.scrollBy({ left: -event.movementX, behavior: 'instant' })
  })
  addEventListener('pointerup', letGo)
  addEventListener('pointercancel', letGo)
  // Neither a picture nor words are taken along.
  for (const type of ['dragstart', 'selectstart'] as const)
    addEventListener(type, (event) => start && (finger || strip) && event.preventDefault())

  /** What was dragged, or marked to be copied, isn't opened. */
  const swallow = (event: MouseEvent) => {
    if (!isMoved || !event.detail || !(finger || strip || getSelection()?.isCollapsed === false)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('click', swallow, true)

  addEventListener('keydown', ({ key, target }) => {
    const way = { ArrowLeft: -1, ArrowRight: 1 }[key]
    const track = trackOf((target as Element).closest('.van-swipe, .van-image-preview'))
    if (way && track) turnPages(track, way)
  })
  // Tab may lead to another page, of which the browser would show a part.
  addEventListener('focusin', ({ target }) => {
    const swipe = (target as Element).closest<HTMLElement>('.van-swipe')
    const track = trackOf(swipe)
    if (!swipe || !track) return
    const pages = [...track.children]
    // Those that go round may stand before the first or behind the last.
    const shown = Math.round(-new DOMMatrix(track.style.transform).e / swipe.clientWidth) + pages.length
    turnPages(track, pages.findIndex((page) => page.contains(target as Element)) - (shown % pages.length))
    requestAnimationFrame(() => {
      swipe.scrollLeft = 0
    })
  })

  // A sign without words says what it stands for.
  addEventListener('pointerover', ({ target, pointerType }) => {
    const sign = (target as Element).closest<HTMLElement>('button[aria-label]')
    if (pointerType === 'mouse' && sign && !sign.textContent?.trim()) sign.title = sign.ariaLabel ?? ''
  })

  addEventListener(
    'wheel',
    ({ target, deltaY, deltaMode, ctrlKey }) => {
      const by = deltaMode ? deltaY * 33 : deltaY
      const wheel = (target as Element).closest('.van-picker-column')
      if (wheel) turnWheel(wheel, by)
      // Beside the page nothing else could be meant.
      else if (!ctrlKey && (target as Element).matches('html, body, #app'))
        document.querySelector('[role="main"] .page-scroll')?.scrollBy(0, by)
    },
    { passive: true },
  )
}
