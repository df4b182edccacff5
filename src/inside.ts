import type { App } from 'vue'
import { installHelpers } from './common/install'
import { pageCode } from './pageCode'
import { followScanner } from './runtime/device/scannerKeys'
import { nameFurtherControls } from './runtime/spokenLater'

/**
 * Installs what all pages behind the sign-in pages share, and gives their code by path. Called with the first of them.
 */
export function openInside(app: App) {
  installHelpers(app)
  followScanner()
  nameFurtherControls()
  return pageCode
}
