import { Image } from 'vant'
import PickerColumn from 'vant/es/picker/PickerColumn'
import { isVNode, type VNode } from 'vue'
import { complete } from './spoken'

/** The same as `spoken.ts`, for controls that the sign-in page doesn't use. */

const childrenOf = ({ children }: VNode) => (Array.isArray(children) ? children : []).flat().filter(isVNode)

export function nameFurtherControls() {
  /** Screen readers skip pictures with an empty `alt`. */
  Object.assign(Image.props, { alt: { type: String, default: '' } })
  /** The entries of a wheel get roles. `keys.ts` and `mouseGestures.ts` find them by these, too. */
  complete(PickerColumn, (column) => {
    for (const list of childrenOf(column)) {
      Object.assign(list.props ?? {}, { role: 'listbox' })
      for (const { props } of childrenOf(list)) {
        const isChosen = String(props?.class).includes('--selected')
        Object.assign(props ?? {}, { role: 'option', 'aria-selected': isChosen })
      }
    }
  })
}
