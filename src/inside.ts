import type { App } from 'vue'
import { installHelpers } from './common/install'
import { pageCode } from './pageCode'
import { followScanner } from './runtime/device/scannerKeys'
import { nameFurtherControls } from './runtime/spokenLater'

/** What all pages behind the way in share. It comes with the first of them, and tells how to load each. */
export function openInside(app: App) {
  installHelpers(app)
  followScanner()
  nameFurtherControls()

  let offered: Promise<void> | undefined
  /** A page may be one of another app, and waits for what that finds here. Ours do without, should it not come. */
  const furnish = () => {
    offered ??= import('./offered/install').then(
      ({ installOffered }) => installOffered(app),
      () => {
        offered = undefined
      },
    )
    return offered
  }
  const withOffered = (load: () => Promise<unknown>) => async () => (await Promise.all([load(), furnish()]))[0]
  return Object.fromEntries(Object.entries(pageCode).map(([path, load]) => [path, withOffered(load)]))
}
