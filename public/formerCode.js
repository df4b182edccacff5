// On a phone, new code of the app that doesn't start is left for the former. Code that has started once has none, and stays.
const { nativePromise } = window.Capacitor || {}
async function goBack() {
  const { value } = await nativePromise('Preferences', 'get', { key: 'formerCode' })
  if (!value) return
  await nativePromise('Preferences', 'remove', { key: 'formerCode' })
  const path = JSON.parse(value)
  nativePromise('WebView', path.startsWith('/') ? 'setServerBasePath' : 'setServerAssetPath', { path })
}
const isTooOld = !CSS.supports('aspect-ratio', '1')
if (nativePromise) setTimeout(() => document.getElementById('launch') && goBack(), isTooOld ? 0 : 30_000)
