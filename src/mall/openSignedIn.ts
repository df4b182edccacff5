import { openPage } from '@/runtime/pages'
import { useStore } from '@/store'

/** Opens a page that needs an account, or the sign-in page if the user isn't signed in. */
export const openSignedIn = ((...page: Parameters<typeof openPage>) =>
  useStore().Token ? openPage(...page) : openPage('pages/login/login')) as typeof openPage
