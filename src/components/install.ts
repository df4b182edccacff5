import type { App } from 'vue'
import handlebtn from './handlebtn.vue'
import navigation from './navigation.vue'

/** The two bars that every page has. */
export function installComponents(app: App) {
  app.component('KNavigation', navigation).component('KHandlebtn', handlebtn)
}

declare module 'vue' {
  interface GlobalComponents {
    KNavigation: typeof navigation
    KHandlebtn: typeof handlebtn
  }
}
