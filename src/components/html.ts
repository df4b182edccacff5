import DOMPurify from 'dompurify'

/** Makes HTML from outside safe: removes scripts, forms and fields, and image maps, which could hide a link. */
export const cleanHtml = (html: string) =>
  DOMPurify.sanitize(html, { USE_PROFILES: { html: true }, FORBID_TAGS: [...fields, 'map', 'area'] })

const fields = ['form', 'input', 'textarea', 'select', 'button', 'label', 'dialog', 'style']
