/**
 * Tells the height that the soft keyboard takes of the window; 0 when it has closed. It shows itself by a visible part
 * that became much lower while a text field has the focus. The window's own height may shrink with it or not, depending
 * on the system.
 */
export function followKeyboard(onChange: (height: number) => void) {
  const view = window.visualViewport
  if (!view) return
  let full = view.height
  let width = view.width
  let told = 0
  const measure = () => {
    if (view.width !== width || view.height > full) {
      full = view.height
      width = view.width
    }
    const missing = full - view.height
    const height = missing > 120 && isTyping() ? Math.round(missing) : 0
    document.documentElement.style.setProperty('--visible-height', `${Math.round(view.height)}px`)
    if (height === told) return
    told = height
    onChange(height)
    // The field that opened the keyboard may lie where it now stands.
    if (height) (document.activeElement as Scrollable | null)?.scrollIntoViewIfNeeded?.()
  }
  view.addEventListener('resize', measure)
  view.addEventListener('scroll', stay)
  addEventListener('scroll', stay)
  addEventListener('focusout', () => setTimeout(measure, 300))
  measure()
}

/** Both kinds of web view know it; the standard doesn't. */
type Scrollable = Element & { scrollIntoViewIfNeeded?: () => void }

/**
 * iOS moves the whole document up to make room for the keyboard, and leaves it there. The page makes room by itself.
 * Who has zoomed in may look around.
 */
function stay() {
  const isMoved = scrollY || (visualViewport?.scale === 1 && visualViewport.offsetTop)
  if (isMoved) scrollTo(0, 0)
}

/** Who has the focus opens the keyboard. */
export const isTyping = () => Boolean(document.activeElement?.matches(':read-write'))
