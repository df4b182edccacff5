import DOMPurify from 'dompurify'

/**
 * HTML from outside, without anything that acts by itself, and without fields: nobody should type into a stranger's form.
 * Links are text that can be read, and no part of a picture.
 */
export const cleanHtml = (html: string) =>
  DOMPurify.sanitize(html, { USE_PROFILES: { html: true }, FORBID_TAGS: [...fields, 'map', 'area'] })

const fields = ['form', 'input', 'textarea', 'select', 'button', 'label', 'dialog', 'style']
