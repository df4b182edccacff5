import { Image } from 'vant'
import PickerColumn from 'vant/es/picker/PickerColumn'
import { isVNode, type VNode } from 'vue'
import { complete } from './spoken'

/** What controls don't tell that the way in has none of. */

const childrenOf = ({ children }: VNode) => (Array.isArray(children) ? children : []).flat().filter(isVNode)

export function nameFurtherControls() {
  /** A picture without a name is an ornament. */
  Object.assign(Image.props, { alt: { type: String, default: '' } })
  /** One entry of a wheel is chosen. Keys and the mouse find it by that, too. */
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
