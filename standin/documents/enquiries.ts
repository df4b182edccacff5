import { type Call, type Handlers, refuse } from '../call.ts'
import { carPicture, partPicture } from '../catalogue/pictures.ts'
import { daysAgo } from '../dates.ts'
import { create, known, type StoredDocument } from '../engine.ts'
import type { Past } from '../past.ts'
import { byName, dayTests, equals, groupBy, holds, isGiven, narrow, type Params, paged, type Tests } from '../rows.ts'
import { cent } from '../seed/dice.ts'
import { vehicles } from '../seed/goods.ts'
import { voiceNote } from '../seed/voice.ts'
import { num, sum } from '../trade.ts'

/** What repair shops ask for, and what becomes of it: a quotation, a delivery, goods that come back, a settled month. */

const waiting = 0
const shipped = 6
const returned = 7
const settled = 8
/** A list asks for the records of one of its tabs. */
const statesOf: Record<string, number[]> = {
  1: [1],
  2: [waiting],
  3: [2, 3, 4],
  4: [5],
  6: [shipped],
  7: [returned],
  8: [settled],
}

/** The answer to an enquiry. It isn't made here, and stands in no list of quotations. */
export const answers: StoredDocument = {
  name: '询价单的报价',
  code: 'C0141',
  number: ['pquotationcode', 'XB'],
  lines: 'detailList',
  operations: { load: 'quotation' },
  search: ['customername'],
}
export const documents = [answers]

const enquiriesIn = ({ world }: Pick<Call, 'world'>) => world.table('enquiries')
const find = (call: Call, field: string, wanted: unknown) =>
  enquiriesIn(call).find((one) => isGiven(wanted) && String(one[field]) === String(wanted)) ?? refuse('询价单不存在')
/** Other shops see their own. */
const inShop = (call: Call, { comno }: Params) =>
  enquiriesIn(call).filter((one) => one.comno === (comno || call.session.comno))

const tests: Tests = {
  type: ({ status }, type) => (statesOf[type] ?? [status]).includes(status),
  approval: ({ status }, wanted) => (Number(wanted) === 2 ? [2, 3, 4] : [Number(wanted)]).includes(status),
  value: holds('customername', 'quotationxcode'),
  ...byName(holds, 'customername quotationxcode phone'),
  acctype: equals('acctype'),
  ...dayTests('createdate', 'docdate'),
}

/** Pictures and sounds lie where this backend can be reached. */
function contentsOf({ pictured, recorded, ...enquiry }: Params, { world, origin }: Call) {
  world.files.set('files/voice.wav', { type: 'audio/wav', content: voiceNote() })
  const pictures = origin.replace(/api$/, 'gateway')
  const [first] = enquiry.parts
  return {
    ...enquiry,
    partpaths: pictured ? `${pictures}/${partPicture(first.name)}` : '',
    vinpath: pictured ? carPicture(pictures, enquiry.cmodel) : '',
    recording: recorded ? `${origin}/files/voice.wav` : '',
  }
}
const rowOf = ({ parts, pictured, recorded, ...row }: Params) => row

const reconciled = (call: Call, params: Params) =>
  inShop(call, params).filter(({ cashierdate }) => isGiven(cashierdate))

export const handlers: Handlers = {
  inquiryPage(params, call) {
    const { records, ...page } = paged(narrow(inShop(call, params), params, tests), params)
    return { ...page, records: records.map(rowOf) }
  },
  inquiryDetail: ({ code }, call) => contentsOf(find(call, 'quotationxcode', code), call),
  /** The shop has seen to what came back. */
  updateQuotationmStatus({ pquotationcode, remarks = '', partpaths = [] }, call) {
    const enquiry = find(call, 'pquotationcode', pquotationcode)
    if (enquiry.status !== returned) refuse('退单已处理，请刷新后重试')
    enquiry.status = settled
    Object.assign(known(answers, enquiry, call.world) ?? {}, { remarks, imagesList: partpaths })
    return true
  },
  quotationReconciledPage: (params, call) =>
    paged(
      narrow(reconciled(call, params), params, {
        ...byName(holds, 'quotationxcode cmodel comnoName'),
        ...dayTests('cashierdate'),
        sellerReconciled: equals('sellerReconciled'),
      }).map(({ id, quotationxcode, sellerReconciled, cashierdate, comnoName, cmodel, parts }) => ({
        ...{ id, quotationxcode, sellerReconciled, cashierdate, comnoName, cmodel },
        parts: parts.map(({ name, qty }: Params) => ({ name, qty })),
      })),
      params,
    ),
  quotationReconciled({ id }, call) {
    const enquiry = find(call, 'id', id)
    if (enquiry.sellerReconciled !== '1') refuse('该订单已对账')
    enquiry.sellerReconciled = '2'
    return true
  },
  /** A day stands for its month. */
  quotationMonthPage({ startTime, ...params }, call) {
    const months = groupBy(reconciled(call, params), ({ cashierdate }) => cashierdate.slice(0, 7))
    const rows = [...months].map(([month, deals]) => ({
      month,
      count: deals.length,
      totalAmount: sum(deals, ({ totalpayamount }) => num(totalpayamount)),
    }))
    return paged(
      rows.filter(({ month }) => !isGiven(startTime) || month === startTime.slice(0, 7)),
      params,
    )
  },
}

export const counters = {
  询价待处理: (call: Call) => narrow(inShop(call, {}), { type: 2 }, tests).length,
}

export function seed(past: Past) {
  const { world, firm, of, roll } = past
  const businesses = firm.customers.filter(({ customertype }) => customertype !== '个人车主').slice(0, 60)
  const states = [6, 8, 7, 6, 3, 6, 5, 1, 2, 6, 8, 1, 0, 4, 7, 5, 0, 1]
  /** Deals of the months before the last weeks. */
  const older = Array.from({ length: 24 }, (_, place): Call => {
    const at = daysAgo(190 - place * 6, place * 23)
    return { world, session: { usercode: 'Y001', comno: '001' }, origin: '', at }
  })
  for (const [place, call] of [...older, ...past.calls(72)].entries()) {
    const id = world.nextId('enquiries')
    const createdate = call.at ?? ''
    const quotationxcode = `XJ${createdate.slice(2, 10).replace(/-/g, '')}${id}`
    const status = place < older.length ? shipped : (states[place % states.length] ?? waiting)
    const car = of(vehicles)
    const { customercode, customername, linkman, handphone, acctype, province, city, area, address } = of(businesses)
    const lines = past.lines(call, 4)
    const wanted = lines.map(({ itemcode, itemname, attribute2, attribute3, qty, price }) => ({
      oe: itemcode,
      name: itemname,
      model: attribute2,
      placeOfOrigin: attribute3,
      qty: `${qty}.00`,
      salePrice: price,
    }))
    const totalpayamount = sum(lines, ({ price, qty }) => cent(num(price) * num(qty)))
    const isAnswered = ![waiting, 3].includes(status)
    const detailList = lines.map((line) => ({
      ...line,
      ...(status >= returned && { returntype: String(1 + roll(3)) }),
    }))
    const answer =
      isAnswered &&
      create(
        answers,
        {
          prequirecode: quotationxcode,
          customername,
          receivername: linkman,
          receiverphone: handphone,
          cmodel: car,
          totalpayamount,
          detailList,
          remarks: status === settled ? '已收到退回的配件，货款原路退回' : '',
        },
        call,
      )
    const isBought = status >= shipped
    enquiriesIn(call).unshift({
      id,
      quotationxcode,
      pquotationcode: answer ? answer.pquotationcode : '',
      status,
      createdate,
      ...{ customercode, customername, acctype, phone: handphone, createsonname: linkman },
      brand: car.split(' ')[0],
      cmodel: car,
      vin: roll(3) ? `LSVAA4180E2${100_000 + id}` : '',
      totalpayamount: isAnswered ? totalpayamount : 0,
      comno: call.session.comno,
      parts: wanted,
      qualitytype: of(['原厂件', '品牌件', '均可']),
      invoicetype: roll(2) ? '0' : '1',
      ...{ receiverprovince: province, receivercity: city, receiveraddress: area + address },
      remark: roll(3) ? '' : '车在举升机上，请尽快回复',
      pictured: roll(3) > 0,
      recorded: roll(4) > 0,
      comnoName: customername,
      cashierdate: isBought ? createdate : '',
      sellerReconciled: place < older.length - 4 ? '2' : '1',
    })
  }
}
