import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.selwarde.app',
  appName: 'Selwarde',
  webDir: 'dist',
  backgroundColor: '#ffffff',
  android: {
    // Android 15 lays apps under the system's bars.
    adjustMarginsForEdgeToEdge: 'auto',
    minWebViewVersion: 88,
  },
  plugins: {
    // Requests leave through the phone itself, not bound by the web view's origin.
    CapacitorHttp: { enabled: true },
  },
}

export default config
