import { Button } from 'vant'
import { type Component, isVNode, type VNode, type VNodeArrayChildren } from 'vue'

/** What the kit's controls show and don't tell those who have the screen read to them. */

type Drawing = Component & { setup?: any }
/** Completes what a control has drawn. */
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
  /** At work a button shows a sign in place of its name. */
  complete(Button, ({ props: told }, { loading, text }, { default: name }) => {
    if (loading && told) told['aria-label'] ??= textOf(name?.()) || text
  })
}
