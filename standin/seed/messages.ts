import { daysAgo } from '../dates.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'

const news: [days: number, topic: string, content: string][] = [
  [2, '系统升级通知', '<p>本周六 23:00 至 24:00 系统升级，期间无法登录，请提前完成当天的单据。</p>'],
  [9, '新功能上线', '<p>首页常用功能可以自己排列了：</p><ul><li>点击添加或移除</li><li>长按拖动调整顺序</li></ul>'],
  [24, '账号安全提醒', '<p>请勿与他人共用账号，离职员工的账号请及时停用。</p>'],
]

/** Reminders of the work and notices of the system, the latest first. */
export function writeMessages({ world }: Past) {
  const messages = world.table('messages')
  const applicants = world.customers.filter(({ isblacklist }) => isblacklist === 2).slice(0, 5)
  const write = (message: Params) => messages.push({ id: world.nextId('messages'), businessCode: '', ...message })
  for (const { usercode, account } of world.users) {
    if (!account) continue
    const to = { acceptCode: usercode, messageCode: 'NOTICE' }
    for (const [days, topic, content] of news)
      write({ ...to, type: 1, topic, content, status: days < 7 ? 1 : 0, sendTime: daysAgo(days, 30) })
    for (let days = 1; days <= 30; days++) {
      const sendTime = daysAgo(days, 479)
      const content = `<p>${sendTime.slice(0, 10)} 的营业日报已生成，点击查看。</p>`
      write({ ...to, type: 2, topic: '日报表', content, status: days < 3 ? 1 : 0, sendTime })
    }
    applicants.forEach(({ customername }, days) => {
      const content = `<p><b>${customername}</b>申请成为客户，请审核。</p>`
      write({ ...to, type: 2, topic: '小程序客户申请通知', content, status: 1, sendTime: daysAgo(days, 15) })
    })
  }
  messages.sort((a, b) => b.sendTime.localeCompare(a.sendTime))
}

export const agreements: Record<string, string> = {
  1: '<h2>服务协议</h2><p>本服务供汽配商家管理进货、销售、库存和账目。账号由商家管理员分配，使用者对自己账号下的操作负责。</p><p>单据和往来数据归商家所有，服务方只为提供服务而保存。</p>',
  2: '<h2>隐私协议</h2><p>我们只收集开展业务所需的信息：姓名、手机号和操作记录。</p><p>相机、定位和蓝牙只在您使用相应功能时启用，您可以随时在系统设置中关闭。</p>',
}

/** The same as a web page, for those who haven't signed in. */
export const writeAgreement = (name: string) =>
  `<!doctype html><html lang="zh"><meta name="viewport" content="width=device-width"><style>body { padding: 0 16px; font: 16px/1.7 sans-serif }</style>${agreements[name === 'privacy' ? 2 : 1]}</html>`
