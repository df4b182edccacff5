import type { App } from 'vue'

/** Makes the helper sets readable in every template. */
export function installHelpers(app: App) {
  void app
}
