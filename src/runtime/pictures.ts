/** Marks pictures that could not be loaded with `data-missing`. Styles hide the browser's broken frame. */
export function followPictures() {
  for (const event of ['load', 'error'])
    addEventListener(
      event,
      ({ target }) => target instanceof HTMLImageElement && target.toggleAttribute('data-missing', event === 'error'),
      true,
    )
}
