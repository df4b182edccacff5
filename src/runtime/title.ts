import { topLayer } from './layers'

const app = document.title

/** Sets the browser's title: the page's own, or else the app's name. */
export function tellTitle(title?: string | null) {
  document.title = title?.trim() || app
}

/**
 * Gives the focus to a page's title, so that screen readers say it. Does nothing when the page or a question has the
 * focus.
 */
export function introduce(title: HTMLElement) {
  if (topLayer()?.box || title.closest('.page')?.contains(document.activeElement)) return
  title.tabIndex = -1
  title.focus({ preventScroll: true })
}
