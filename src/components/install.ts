import type { App } from 'vue'
import handlebtn from './handlebtn.vue'
import KIcon from './KIcon.vue'
import navigation from './navigation.vue'

/** The two bars that every page has, and the icons to tap. */
export function installComponents(app: App) {
  app.component('KNavigation', navigation).component('KHandlebtn', handlebtn).component('KIcon', KIcon)
}

declare module 'vue' {
  interface GlobalComponents {
    KNavigation: typeof navigation
    KHandlebtn: typeof handlebtn
    KIcon: typeof KIcon
  }
}
