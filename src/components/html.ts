import DOMPurify from 'dompurify'

/** HTML from outside, without anything that acts by itself. */
export const cleanHtml = (html: string) => DOMPurify.sanitize(html, { USE_PROFILES: { html: true } })
