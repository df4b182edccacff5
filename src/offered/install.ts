import type { App } from 'vue'
import { $api, apiGo } from '@/api/gateway'
import { $count } from './count'
import { $message } from './message'

/** What the templates of other apps' pages can use without an import. Ours import what they need. */
export function installOffered(app: App) {
  Object.assign(app.config.globalProperties, { $count, $message, $api, apiGo })
}
