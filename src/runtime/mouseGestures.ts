import './paper.css'

/**
 * Lets a mouse drag what a finger swipes. The kit's controls listen only to touches, so the mouse and the arrow keys
 * send them touches. The mouse wheel turns the kit's wheels.
 */

/** Controls that listen only to touches. */
const swiped = '.van-swipe, .van-picker-column, .van-slider__button, [data-drags]'
/** In points. Less is a click, not a drag. */
const shake = 5

/** The row around the target that scrolls sideways, if there is one. */
function stripAt(target: Element) {
  for (let place: Element | null = target; place && !place.matches('.page-scroll'); place = place.parentElement)
    if (place.scrollWidth > place.clientWidth && /auto|scroll/.test(getComputedStyle(place).overflowX)) return place
  return undefined
}

/** The mouse wheel's way for one entry; touch pads report many small ones. */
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
/** Turns the pages of a swipe one after the other, with touches. */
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
    isMoved ||= Math.hypot(event.clientX - start.x, event.clientY - start.y) > shake
    if (!isMoved) return
    touch('touchmove', finger, event)
    // Rows with smooth scrolling would lag behind.
    strip?.scrollBy({ left: -event.movementX, behavior: 'instant' })
  })
  addEventListener('pointerup', letGo)
  addEventListener('pointercancel', letGo)
  // The browser would begin to drag a picture or to mark text.
  for (const type of ['dragstart', 'selectstart'] as const)
    addEventListener(type, (event) => start && (finger || strip) && event.preventDefault())

  /** The click at the end of a drag, or of marking a text, opens nothing. */
  const dropClick = (event: MouseEvent) => {
    if (!isMoved || !event.detail || !(finger || strip || getSelection()?.isCollapsed === false)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('click', dropClick, true)

  addEventListener('keydown', ({ key, target }) => {
    const way = { ArrowLeft: -1, ArrowRight: 1 }[key]
    const track = trackOf((target as Element).closest('.van-swipe, .van-image-preview'))
    if (way && track) turnPages(track, way)
  })
  // Tab may move the focus to another page of a swipe: the browser would show only a part of it.
  addEventListener('focusin', ({ target }) => {
    const swipe = (target as Element).closest<HTMLElement>('.van-swipe')
    const track = trackOf(swipe)
    if (!swipe || !track) return
    const pages = [...track.children]
    // A swipe that goes round may stand before its first or behind its last page.
    const shown = Math.round(-new DOMMatrix(track.style.transform).e / swipe.clientWidth) + pages.length
    turnPages(track, pages.findIndex((page) => page.contains(target as Element)) - (shown % pages.length))
    requestAnimationFrame(() => {
      swipe.scrollLeft = 0
    })
  })

  // A button with only an icon shows its name.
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
      // On the margins beside the page, the wheel scrolls the page.
      else if (!ctrlKey && (target as Element).matches('html, body, #app'))
        document.querySelector('[role="main"] .page-scroll')?.scrollBy(0, by)
    },
    { passive: true },
  )
}
