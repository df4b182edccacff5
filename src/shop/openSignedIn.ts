import { openPage } from '@/runtime/pages'
import { useStore } from '@/store'

/** Opens a page that knows whose it is; whoever isn't signed in does that first. */
export const openSignedIn = ((...page: Parameters<typeof openPage>) =>
  useStore().Token ? openPage(...page) : openPage('pages/login/login')) as typeof openPage
