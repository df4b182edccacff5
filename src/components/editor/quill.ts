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
  backgroundColor: 'background-color',
}
const ofBlocks = ['align', 'lineHeight', 'marginTop', 'marginBottom']
for (const [name, style] of Object.entries(styles)) {
  const scope = ofBlocks.includes(name) ? Parchment.Scope.BLOCK : Parchment.Scope.INLINE
  Quill.register(`formats/${name}`, new Parchment.StyleAttributor(name, style, { scope }), true)
}

const BlockEmbed = Quill.import('blots/block/embed') as typeof Parchment.EmbedBlot
class Divider extends BlockEmbed {
  static blotName = 'divider'
  static tagName = 'hr'
}
Quill.register('formats/divider', Divider as never, true)

export { Quill }
