import type { CapacitorConfig } from '@capacitor/cli'
import { type EditionKey, editions } from './src/settings/editions'

/** `npm run native` hands over the settings of the build. */
const { VITE_EDITION = 'ferrow', HAS_PLAIN } = process.env
const { id, name } = editions[VITE_EDITION as EditionKey]
/** Something that the app talks to has no encrypted address. */
const isPlain = HAS_PLAIN === 'true'

const config: CapacitorConfig = {
  appId: id,
  appName: name,
  webDir: 'dist',
  backgroundColor: '#ffffff',
  // Every call would stand in the phone's log with its data, passwords included.
  loggingBehavior: 'none',
  server: { cleartext: isPlain },
  android: {
    webContentsDebuggingEnabled: false,
    allowMixedContent: isPlain,
  },
  ios: { webContentsDebuggingEnabled: false },
  plugins: {
    // Requests leave through the phone itself, not bound by the web view's origin.
    CapacitorHttp: { enabled: true },
  },
}

export default config
