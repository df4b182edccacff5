import 'quill/dist/quill.core.css'
import Quill, { Parchment } from 'quill'

/** The editor with formats that write plain styles, so that the text looks the same wherever it is shown. */
const styles = {
  align: 'text-align',
  lineHeight: 'line-height',
  marginTop: 'margin-top',
  marginBottom: 'margin-bottom',
  letterSpacing: 'letter-spacing',
  fontFamily: 'font-family',
  fontSize: 'font-size',
  direction: 'direction',
}
const ofBlocks = ['align', 'lineHeight', 'marginTop', 'marginBottom', 'direction']
for (const [name, style] of Object.entries(styles)) {
  const scope = ofBlocks.includes(name) ? Parchment.Scope.BLOCK : Parchment.Scope.INLINE
  Quill.register(`formats/${name}`, new Parchment.StyleAttributor(name, style, { scope }), true)
}

/** Indents by two characters at a time. */
class Indent extends Parchment.StyleAttributor {
  add(node: HTMLElement, value: string | number) {
    const isStep = value === '+1' || value === '-1'
    const steps = Number(value) + (isStep ? (this.value(node) ?? 0) : 0)
    if (steps > 0) return super.add(node, `${steps * 2}em`)
    this.remove(node)
    return true
  }
  value(node: HTMLElement): number | undefined {
    const style = super.value(node)
    return style.endsWith('em') ? Number.parseInt(style, 10) / 2 : undefined
  }
}
Quill.register('formats/indent', new Indent('indent', 'margin-left', { scope: Parchment.Scope.BLOCK }), true)

const BlockEmbed = Quill.import('blots/block/embed') as typeof Parchment.EmbedBlot
class Divider extends BlockEmbed {
  static blotName = 'divider'
  static tagName = 'hr'
}
Quill.register('formats/divider', Divider as never, true)

/** Copies the styles of list entries, which `getSemanticHTML` drops. Nested lists need no indent of their own. */
function styleEntries(html: string, root: HTMLElement) {
  if (!html.includes('<li')) return html
  const text = new DOMParser().parseFromString(html, 'text/html').body
  const entries = [...root.querySelectorAll('li')]
  for (const [place, entry] of text.querySelectorAll('li').entries()) {
    entry.style.cssText = entries[place]?.style.cssText ?? ''
    entry.style.removeProperty('margin-left')
    if (!entry.style.length) entry.removeAttribute('style')
  }
  return text.innerHTML
}

/** The text as HTML for any page: with real lists and plain spaces, and with `<br>` in empty lines. */
export const htmlOf = (quill: Quill) =>
  quill.getText().trim() || quill.root.querySelector('img,hr')
    ? styleEntries(quill.getSemanticHTML(), quill.root)
        .replace(/(&nbsp;)+/g, (spaces) => ` ${spaces.slice('&nbsp;'.length)}`)
        .replace(/(<(p|h\d)\b[^>]*>)(?=<\/\2>)/g, '$1<br>')
    : ''

/** Turns off the editor's own use of Tab, which leads to the next field. */
export const withoutTab = Object.fromEntries(
  ['tab', 'indent', 'outdent', 'remove tab', 'table tab', 'indent code-block', 'outdent code-block'].map((name) => [
    name,
    null,
  ]),
)

export { Quill }
