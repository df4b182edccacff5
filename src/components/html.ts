import DOMPurify from 'dompurify'

/** HTML from outside, without anything that acts by itself, and without fields: nobody should type into a stranger's form. */
export const cleanHtml = (html: string) =>
  DOMPurify.sanitize(html, { USE_PROFILES: { html: true }, FORBID_TAGS: fields })

const fields = ['form', 'input', 'textarea', 'select', 'button', 'label', 'dialog', 'style']
