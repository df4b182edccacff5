import { closeDialog, showDialog, showToast } from 'vant'
import { onScopeDispose, shallowReactive } from 'vue'

/** What the app says to its user outside of any page: toasts, dialogs and the mask of a running request. */

export function toast(message: string, duration = 2000) {
  if (message) showToast({ message, duration, wordBreak: 'break-word' })
}

export interface DialogOptions {
  title?: string
  message: string
  confirmText?: string
  /** With it the dialog has a second button, to the left. */
  cancelText?: string
}
export type DialogAnswer = 'confirm' | 'cancel' | undefined

let lastDialog: Promise<unknown> = Promise.resolve()
let dismissDialog: (() => void) | undefined

/**
 * Shows a dialog, after the one that may still be open. Gives the button that was tapped, and nothing when the
 * user went back instead.
 */
export function dialog({ title, message, confirmText = '确认', cancelText }: DialogOptions): Promise<DialogAnswer> {
  const answer = lastDialog.then(
    () =>
      new Promise<DialogAnswer>((resolve) => {
        const settle = (button: DialogAnswer) => {
          dismissDialog = undefined
          resolve(button)
        }
        dismissDialog = () => {
          closeDialog()
          settle(undefined)
        }
        showDialog({
          title,
          message,
          confirmButtonText: confirmText,
          showCancelButton: cancelText !== undefined,
          cancelButtonText: cancelText,
          closeOnPopstate: false,
        }).then(
          () => settle('confirm'),
          () => settle('cancel'),
        )
      }),
  )
  lastDialog = answer
  return answer
}

/** True only when the confirm button was tapped. */
export async function confirm(options: DialogOptions) {
  return (await dialog({ title: '温馨提示', cancelText: '取消', ...options })) === 'confirm'
}

export interface Mask {
  text: string
}
/** The masks that are up; the app shows the text of the last one. */
export const masks = shallowReactive<Mask[]>([])

/** Covers the screen until the function returned is called. */
export function loading(text = '加载中') {
  const mask = { text }
  masks.push(mask)
  return () => {
    const place = masks.indexOf(mask)
    if (place >= 0) masks.splice(place, 1)
  }
}

interface Overlay {
  isOpen: () => boolean
  close: () => void
}
const overlays: Overlay[] = []

/** For a sheet that ignores taps beside it: the way back closes it all the same. */
export function useOverlay(isOpen: () => boolean, close: () => void) {
  onScopeDispose(addOverlay(close, isOpen))
}

/** The same outside a component, until the function returned is called. */
export function addOverlay(close: () => void, isOpen = () => true) {
  const overlay = { isOpen, close }
  overlays.push(overlay)
  return () => {
    const place = overlays.indexOf(overlay)
    if (place >= 0) overlays.splice(place, 1)
  }
}

/** Closes the uppermost thing that lies over the page. False when there is none. */
export function dismissOverlay() {
  if (masks.length) return true
  if (dismissDialog) {
    dismissDialog()
    return true
  }
  const open = [...overlays].reverse().find((overlay) => overlay.isOpen())
  if (open) {
    open.close()
    return true
  }
  const covers = [...document.querySelectorAll<HTMLElement>('.van-overlay')].filter(
    // One that fades away is closed already.
    (cover) => cover.getClientRects().length > 0 && !cover.className.includes('leave'),
  )
  const [top] = covers.sort((a, b) => Number(b.style.zIndex) - Number(a.style.zIndex))
  top?.click()
  return Boolean(top)
}
