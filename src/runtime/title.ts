import { topLayer } from './layers'

const app = document.title

/** What a page is called is what people hear first, and what their browser shows. Pages without a title say the app's name. */
export function tellTitle(title?: string | null) {
  document.title = title?.trim() || app
}

/** Whoever has the screen read out hears which page this is. Who is already at something on it, or asked, stays there. */
export function introduce(title: HTMLElement) {
  if (topLayer()?.box || title.closest('.page')?.contains(document.activeElement)) return
  title.tabIndex = -1
  title.focus({ preventScroll: true })
}
