import type { App } from 'vue'
import * as controls from './kitControls'

export function installKit(app: App) {
  for (const control of Object.values(controls)) app.use(control)
}
