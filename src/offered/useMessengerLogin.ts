import { ref } from 'vue'
import { $u } from '@/api'
import { appEvents } from '@/runtime/events'
import { dialog, toast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import type { UserInfo } from '@/store'
import { useStore } from './store'
import { $T } from './tool'

interface Encrypted {
  encryptedData: string
  iv: string
}

/** The sign-in functions of the messenger. Each rejects when the user or the messenger refuses. */
interface Messenger {
  loginCode(): Promise<string>
  userInfo(): Promise<Encrypted>
  /** Newer messengers ask the user for the profile, with a reason. */
  userProfile?(reason: string): Promise<Encrypted>
  /** True when the user has allowed to read the profile before. */
  mayReadUser(): Promise<boolean>
  checkSession(): Promise<boolean>
}

interface LoginPage {
  messenger: Messenger
  /** The login is in a pop-up, which gets `getPhoneSuccess`. */
  isPop?: boolean
  /** The page to open after a login, with "__" for its first "/". */
  failPath?: string
  emit?: (event: 'getUserInfoSuccess' | 'getPhoneSuccess') => void
}

interface SignedIn {
  token: string
  userInfo: UserInfo & Record<string, string>
}

const unread = 'getUserInfoFail'

/** Signs in through the messenger: first with the user's profile there, then with the phone number. */
export function useMessengerLogin({ messenger, isPop, failPath, emit = () => {} }: LoginPage) {
  const store = useStore()
  const authPopShow = ref(false)
  /** For pages that ask for the phone number in a pop-up of their own. */
  const phonePopShow = ref(false)
  const btnloading = ref(false)

  function init() {
    if (!store.Token) return toLogin()
    store.setToken(store.Token)
    store.setUserInfo(store.UserInfo)
    authPopShow.value = false
  }
  /** Only writes a log: the page stays. */
  const toLogin = () => console.info('messenger', 'signed in:', Boolean(store.Token))

  /** Asks for the profile, unless the user has allowed it before. */
  async function authPopOpen() {
    if (await messenger.mayReadUser().catch(() => false)) await agreeGetUser()
    else authPopShow.value = true
  }
  const authPopClose = () => {
    authPopShow.value = false
  }
  async function agreeGetUser() {
    authPopClose()
    await loginProcess().then(toLogin, (error) => console.error('messenger', error))
  }
  const wxLogin = () => loginProcess().then(toLogin, askAgain)
  /** After a failed login: asks for the profile again if that was the cause. */
  async function askAgain(error: unknown) {
    if ((error as Error | undefined)?.message === unread) await authPopOpen()
    else console.error('messenger', error)
  }

  async function getUser2() {
    authPopClose()
    try {
      const profile = await messenger.userProfile?.('用于完善会员资料')
      const code = await messenger.loginCode()
      if (profile?.encryptedData && profile.iv) await wxUserInfoLogin(profile, code)
      else if (await consents()) await wxUserInfoLogin(await messenger.userInfo(), code)
    } catch (error) {
      console.error('messenger', error)
    }
  }
  async function consents() {
    const title = '温馨提示'
    const message = '请完成微信授权以继续使用'
    if ((await dialog({ title, message, confirmText: '同意', cancelText: '拒绝' })) === 'confirm') return true
    await dialog({ title, message: '拒绝后您将无法登录', confirmText: '知道了' })
    return false
  }

  /** Rejects when the messenger doesn't give the user's profile. */
  async function loginProcess() {
    const code = await messenger.loginCode()
    const profile = await messenger.userInfo().catch(() => {
      throw new Error(unread)
    })
    await wxUserInfoLogin(profile, code)
  }
  async function wxUserInfoLogin(profile: Encrypted, code: string) {
    const reply = await $u.run<{ openid: string; sessionkey: string } & Record<string, unknown>>('wxLoginUserInfo', {
      appid: store.Appid,
      code,
      ...profile,
    })
    if (!reply?.data) return
    storage.set('code', code)
    store.setOpenid(reply.data.openid)
    store.setSessionkey(reply.data.sessionkey)
    store.setWxUserInfo(reply.data)
    emit('getUserInfoSuccess')
  }

  /** For the messenger's button that hands out the phone number. */
  async function getPhoneNumber({ detail }: { detail: Encrypted & { errMsg: string } }) {
    if (detail.errMsg !== 'getPhoneNumber:ok') return toast('授权失败，请重试！')
    btnloading.value = true
    try {
      if (!(await messenger.checkSession().catch(() => false))) await loginProcess()
      await wxPhoneSecretLogin(detail).catch(() => toast('出错了，请重试！'))
    } catch (error) {
      await askAgain(error)
    } finally {
      btnloading.value = false
    }
  }
  async function wxPhoneSecretLogin({ encryptedData, iv }: Encrypted) {
    const { Openid: openid, Sessionkey: sessionkey, Appid: appid } = store
    const reply = await $u.run<SignedIn>('wxPhoneSecretLogin', { openid, sessionkey, appid, encryptedData, iv })
    if (reply) onLoginSuccess(reply)
  }
  function onLoginSuccess({ data }: { data?: SignedIn }) {
    if (!data) return toast('授权失败，请重试！')
    const { token, userInfo } = data
    store.setToken(token)
    store.setUserInfo({
      ...userInfo,
      name: userInfo.nickname || '',
      phone: userInfo.phone || '',
      avatar: userInfo.headimgurl || import.meta.env.VITE_DEFAULT_AVATAR || '',
    })
    appEvents.emit('UpdateHomePage')
    if (isPop) return emit('getPhoneSuccess')
    $T.goBack()
    if (failPath) $T.linkTo(failPath.replace('__', '/'))
    setTimeout(() => toast('登录成功！'), 500)
  }

  return {
    authPopShow,
    phonePopShow,
    btnloading,
    init,
    clickLogin: init,
    toLogin,
    h5Login: toLogin,
    wxLogin,
    authPopOpen,
    authPopClose,
    agreeGetUser,
    getUser2,
    wxUserInfoLogin,
    loginProcess,
    getPhoneNumber,
    wxPhoneSecretLogin,
    onLoginSuccess,
  }
}
