import { accounts } from '../accounts.ts'
import { Answer, type Call, type Handlers, refuse } from '../call.ts'
import { roles } from '../seed/settings.ts'
import { ownSettingsOf, switchesOf, userOf } from '../users.ts'

const halfDay = 12 * 60 * 60 * 1000
const tokenFor = ({ world }: Pick<Call, 'world'>, usercode: string, comno: string) => {
  const token = `${usercode}-${world.nextId('logins')}-${Math.random().toString(36).slice(2)}`
  world.sessions.set(token, { usercode, comno, until: Date.now() + halfDay })
  return token
}

export const handlers: Handlers = {
  login({ username, password, cid }, call) {
    const user = call.world.users.find(
      ({ account, handphone1 }) => handphone1 === username || (account && accounts[account].account === username),
    )
    if (!user || String(cid) !== accounts.admin.shop || user.password !== String(password))
      refuse('账号或密码错误，请重新输入')
    if (Number(user.status) !== 0) refuse('账号已停用')
    const shops = call.world.shops.filter(({ comno }) => user.shops.includes(comno))
    const { password: _, shops: __, account = 'salesman', ...known } = user
    return new Answer(
      {
        user: known,
        systemList: [switchesOf(call.world)],
        userSystemList: ownSettingsOf(call.world, user.usercode),
        userOtherRoleDTO: roles[account],
        companyVO: { name: '禾川汽配有限公司', isEnterpriseWechat: '0' },
        token: { token: tokenFor(call, user.usercode, shops[0]?.comno ?? '') },
      },
      { shopList: shops },
    )
  },
  refreshToken({ mobile, openid }, call) {
    const user = openid && call.world.users.find(({ handphone1 }) => handphone1 === mobile)
    if (!user) refuse('登录已过期，请重新登录', 40006)
    return {
      token: tokenFor(call, user.usercode, user.shops[0] ?? ''),
      userInfo: { nickname: user.username, phone: user.handphone1 },
    }
  },
  companyShop({ comno }, { world, session }) {
    const user = userOf(world, session.usercode)
    if (!user.shops.includes(String(comno))) refuse('你没有这个门店的权限')
    session.comno = String(comno)
  },
  getordinaryApi: () => null,
  courseerpSignIn: () => null,
}
