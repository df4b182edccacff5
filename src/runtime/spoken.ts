import { Button } from 'vant'
import { type Component, isVNode, type VNode, type VNodeArrayChildren } from 'vue'

/** Adds what screen readers need and the kit's controls lack. */

type Drawing = Component & { setup?: any }
/** Changes what a control of the kit draws. */
export function complete(control: Drawing, change: (drawn: VNode, props: any, slots: any) => void) {
  const { setup } = control
  control.setup = (props: object, context: { slots: object }) => {
    const draw = setup(props, context)
    return () => {
      const drawn = draw()
      change(drawn, props, context.slots)
      return drawn
    }
  }
}

function textOf(content: VNodeArrayChildren | string | undefined): string {
  if (!Array.isArray(content)) return content ?? ''
  return content
    .map((part) => (isVNode(part) ? textOf(part.children as VNodeArrayChildren | string) : String(part ?? '')))
    .join('')
    .trim()
}

export function nameControls() {
  /** A button that is loading shows an icon in place of its text. */
  complete(Button, ({ props: told }, { loading, text }, { default: name }) => {
    if (loading && told) told['aria-label'] ??= textOf(name?.()) || text
  })
}
