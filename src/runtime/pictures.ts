/** The place of a picture that doesn't come stays empty: browsers would draw a torn frame there. */
export function followPictures() {
  for (const event of ['load', 'error'])
    addEventListener(
      event,
      ({ target }) => target instanceof HTMLImageElement && target.toggleAttribute('data-missing', event === 'error'),
      true,
    )
}
