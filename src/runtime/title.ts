const app = document.title

/** What a page is called is what people hear first, and what their browser shows. Pages without a title say the app's name. */
export function tellTitle(title?: string | null) {
  document.title = title?.trim() || app
}
