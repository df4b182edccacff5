import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import { daysAgo } from '../dates.ts'
import type { Past } from '../past.ts'
import { byName, dayTests, equals, holds, inShop, narrow, type Params, paged, recordOf } from '../rows.ts'
import { cent } from '../seed/dice.ts'
import { userOf } from '../users.ts'

/** The shop asks customers how they were served, and both sides rate what they have done with each other. */

interface Item {
  content: string
  /** What one to five stars are called, and the words that go with each. */
  levels: [title: string, tags: string][]
}
const levelNames = ['非常不满意', '不满意', '一般', '满意', '非常满意']
const item = (content: string, ...tags: string[]): Item => ({
  content,
  levels: levelNames.map((title, place) => [title, tags[place] ?? '']),
})
const schemes: Record<string, Item[]> = {
  /** Return visits. */
  1: [
    item('服务态度', '态度恶劣/无人接待', '爱答不理/不耐烦', '不够主动', '热情/有耐心', '非常热情/主动介绍/有耐心'),
    item('配件质量', '假货/无法安装', '易损坏/有瑕疵', '做工一般', '质量好/包装完好', '原厂品质/包装完好/安装顺利'),
    item('配送速度', '严重超时', '比约定晚', '速度一般', '准时', '提前送达/准时'),
  ],
  /** Evaluations of orders. */
  6: [
    item('沟通配合', '无法沟通', '回复很慢', '沟通一般', '沟通顺畅', '沟通顺畅/需求明确/回复及时'),
    item('付款及时', '拒绝付款', '多次催款', '付款稍慢', '按时付款', '按时付款/提前付款'),
  ],
}
const places = ['One', 'Two', 'Three', 'Four', 'Five']
const schemeOf = (type: string) =>
  (schemes[type] ?? []).map(({ content, levels }) => ({
    content,
    ...Object.fromEntries(
      levels.flatMap(([title, tags], place) => [
        [`titleStar${places[place]}`, title],
        [`labelStar${places[place]}`, tags],
      ]),
    ),
  }))

const visits = ({ world }: Call) => world.table('visits')
const isRow = (row: Params) => Number(row.contentLevelNum) === 1
const scoreOf = ({ visitdList = [] }: Params) => {
  const chosen = visitdList.filter(isRow)
  return cent(chosen.reduce((sum: number, row: Params) => sum + row.contentLevelScore, 0) / (chosen.length || 1))
}
function checkRatings({ visitdList = [] }: Params) {
  if (visitdList.length % 5 || visitdList.filter(isRow).length !== visitdList.length / 5) refuse('评分不完整')
}

/** Evaluations are looked for by the order's number alone: enquiries have no function code. */
function findVisit({ code, functionCode, typeSource }: Params, call: Call) {
  return visits(call).find(
    (one) =>
      one.code === code &&
      (functionCode ? one.functionCode === functionCode : one.functionCode === 'C0141') &&
      String(one.typeSource) === String(typeSource) &&
      one.isVisitOver !== '0',
  )
}
const isOwn = (row: Params, call: Call) => row.vehsalescode === call.session.usercode

export const handlers: Handlers = {
  schemeGetList: ({ type }) => schemeOf(String(type)),
  visitmPage(params, call) {
    const tests = {
      comno: inShop('comno'),
      value: holds('registerNo', 'vin', 'handPhone', 'customerName'),
      ...byName(holds, 'customerName handPhone registerNo relasalesName recpersonName visitor'),
      ...dayTests('returnPlanDate'),
      ...dayTests('visitDate'),
      ...byName(equals, 'functionCode isVisitOver'),
      isVehsalesActivity: (row: Params, wanted: unknown) => String(wanted) !== '2' || isOwn(row, call),
    }
    const planned = visits(call).filter(({ returnPlanDate }) => returnPlanDate)
    const { records, ...page } = paged(narrow(planned, { comno: call.session.comno, ...params }, tests), params)
    return { ...page, records: records.map(({ visitdList, images, ...row }) => row) }
  },
  visitmGetDetail: ({ id }, call) => visits(call).find((one) => String(one.id) === String(id)) ?? refuse('回访不存在'),
  visitmSelectOne: (params, call) => findVisit(params, call) ?? null,
  visitmSave(sent, call) {
    const visit = visits(call).find((one) => String(one.id) === String(sent.id)) ?? refuse('回访不存在')
    if (visit.isVisitOver !== '0') refuse('已回访，请刷新后重试')
    checkRatings(sent)
    const { username: visitor } = userOf(call.world, call.session.usercode)
    const { id, comno, ...record } = sent
    return Object.assign(visit, recordOf(record), { isVisitOver: '1', visitDate: timeOf(call), visitor })
  },

  visitmNewly(sent, call) {
    if (findVisit(sent, call)) refuse('该订单已评价')
    checkRatings(sent)
    const evaluation = {
      ...sent,
      id: call.world.nextId('visits'),
      isVisitOver: '1',
      createdAt: timeOf(call),
      contentLevelScore: scoreOf(sent),
    }
    visits(call).unshift(evaluation)
    return evaluation
  },
  visitmAppPageList(params, call) {
    const { shops } = userOf(call.world, call.session.usercode)
    const tests = {
      ...byName(holds, 'code handPhone customerName'),
      ...dayTests('createdAt'),
      typeSource: equals('typeSource'),
    }
    return paged(
      narrow(
        visits(call).filter((one) => one.contentLevelScore && shops.includes(one.comno)),
        params,
        tests,
      ),
      params,
    )
  },
}

/** As the app sends them. */
function rate(type: string, functionCode: string, comno: string, starsOf: () => number) {
  return (schemes[type] ?? []).flatMap(({ content, levels }) => {
    const stars = starsOf()
    return levels.map(([contentLevel, tags], place) => ({
      ...{ functionCode, comno, content, contentLevel },
      contentLabel: place + 1 === stars ? tags.split('/')[0] : tags,
      contentLevelNum: place + 1 === stars ? 1 : 0,
      contentLevelScore: place + 1,
    }))
  })
}

export function seed({ world, of, roll, calls, firm }: Past) {
  const kinds = ['C0106', 'C0140', 'C01401', 'C01409', 'C0142', 'C0143']
  const vehicles = firm.customers.slice(0, 24)
  const starsOf = () => 3 + roll(3)
  /** From a few weeks ago to the end of next week, a few of them each day. */
  for (let ahead = -40; ahead <= 9; ahead++)
    for (let count = 1 + roll(3); count > 0; count--) {
      const place = roll(vehicles.length)
      const { customername, customercode, handphone } = vehicles[place] ?? {}
      const comno = roll(4) ? '001' : '002'
      const functionCode = of(kinds)
      const id = world.nextId('visits')
      const visit: Params = {
        ...{ id, comno, functionCode, typeSource: 2, isVisitOver: '0' },
        code: `DD${daysAgo(10 - ahead)
          .slice(2, 10)
          .replace(/-/g, '')}${id}`,
        returnPlanDate: daysAgo(-ahead, 60 + count * 45),
        settleDate: daysAgo(10 - ahead, count * 61),
        registerNo: `粤A${12345 + place * 37}`,
        ...{ customerName: customername, customerCode: customercode, handPhone: handphone },
        model: roll(5) ? '凌川T3 1.6L' : '',
        rectype: of(['保养', '维修', '配件', '精品']),
        ...{ recpersonName: of(['林可', '许文杰', '陈晓燕']), relasalesName: of(['沈国栋', '林可', '陈晓燕']) },
        ...{ remarks: '', images: [], visitdList: [] },
      }
      // Some customers have no vehicle here.
      if (!visit.model) visit.registerNo = ''
      visit.vehsalescode = world.users.find(({ username }) => username === visit.relasalesName)?.usercode
      if (ahead < -12 || (ahead < 0 && roll(3))) {
        const isReached = roll(5) > 0
        Object.assign(visit, {
          isVisitOver: '1',
          returnStatus: isReached ? 1 : 2,
          returnWay: of(['电话', '微信', '上门']),
          returnReason: isReached ? '' : of(['无人接听', '客户忙']),
          returnSource: 1,
          visitDate: daysAgo(-ahead, 200 + count * 20),
          visitor: of(['林可', '许文杰']),
          remarks: isReached ? of(['很满意，下次还来', '', '希望送货再快一点']) : '',
          visitdList: rate('1', functionCode, comno, starsOf),
        })
      }
      world.table('visits').unshift(visit)
    }

  for (const [place, call] of calls(23).entries()) {
    const { customername, customercode, handphone } = of(firm.customers.slice(0, 60))
    const functionCode = of(['C0140', 'C0141', 'C0141', 'C0106'])
    const visitdList = rate('1', functionCode, call.session.comno, starsOf)
    world.table('visits').unshift({
      id: world.nextId('visits'),
      comno: call.session.comno,
      ...{ functionCode, typeSource: 1, isVisitOver: '1', returnWay: 'APP', returnStatus: 1, returnSource: 1 },
      code: `DD${String(call.at).slice(2, 10).replace(/-/g, '')}${5000 + place}`,
      createdAt: call.at,
      ...{ customerName: customername, customerCode: customercode, handPhone: handphone, byVisitor: customername },
      model: roll(4) ? '云岭L5' : '',
      remarks: of(['配件很好', '送得快', '', '包装可以再牢一点']),
      ...{ images: [], visitdList, contentLevelScore: scoreOf({ visitdList }) },
    })
  }
}
