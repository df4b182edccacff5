import { Popup } from 'vant'
import { getCurrentInstance, inject } from 'vue'
import { useLayer } from './layers'
import { pageKey, topPage } from './pages'

type Setup = NonNullable<typeof Popup.setup>

/**
 * Makes each popup of the kit a layer while it is open, sheets and dialogs included. Those without an overlay, such as
 * toasts, are none.
 */
export function followPopups() {
  const setup = Popup.setup as Setup
  const follow: Setup = function (this: void, props, context) {
    const page = inject(pageKey, undefined)
    const popup = getCurrentInstance()
    const draw = setup.call(this, props, context)
    // After the kit's own setup, which gives the focus to the whole box.
    useLayer(() => props.show && props.overlay, {
      close: () => context.emit('update:show', false),
      box: () => (popup?.proxy as unknown as { popupRef?: { value?: HTMLElement } })?.popupRef?.value,
      isCovered: () => Boolean(page && page !== topPage.value),
    })
    return draw
  }
  Popup.setup = follow
}
