import type { App } from 'vue'
import { $u } from '@/api'
import { config } from '@/settings'
import { $sys } from './sys'

/** What every template can use without an import. Rarer sets are imported where they are needed. */
const helpers = { $sys, $u, config }
type Helpers = typeof helpers

declare module 'vue' {
  interface ComponentCustomProperties extends Helpers {}
}

export function installHelpers(app: App) {
  Object.assign(app.config.globalProperties, helpers)
}
