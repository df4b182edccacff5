import PickerColumn from 'vant/es/picker/PickerColumn'
import { isVNode, type VNode } from 'vue'
import { complete } from './spoken'

const childrenOf = ({ children }: VNode) => (Array.isArray(children) ? children : []).flat().filter(isVNode)

/** One entry of a wheel is chosen: whoever has the screen read out hears which, and keys and the mouse find it by that. */
export function nameWheels() {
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
