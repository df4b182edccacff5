import { readdirSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { openRoute, pageAt, watchRequests } from './phone.mjs'

/** @typedef {import('playwright-core').Page} Tab */
/** @typedef {Record<string, any>} Row */

/** Each file below src/pages is a page, and its place there its address. */
export const builtPages = () =>
  readdirSync(fileURLToPath(new URL('../src/pages', import.meta.url)), { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.vue'))
    .map((file) => `pages/${file.slice(0, -'.vue'.length).replaceAll('\\', '/')}`)
    .sort()

const customer = (/** @type {Row} */ { customercode, customername }) => ({ customercode, customername })
const asBill = (/** @type {Row} */ e) => ({ e })
const asRecord = (/** @type {Row} */ i) => ({ i })
const asContent = (/** @type {Row} */ content) => ({ content })
const byNumber = (/** @type {Row} */ { payoutcode }) => ({ payoutcode })
const oneDebt = (/** @type {Row} */ { customercode, suppliercode, id: ids }) => ({ customercode, suppliercode, ids })
const review = (/** @type {Row} */ { customercode: code, id }) => ({ code, id, issupplier: 0 })
/** @typedef {(path: string, body?: Row) => Promise<any>} Ask */
/** The link to a shared bill has a token that opens it. */
const asShared =
  (/** @type {string} */ billType, /** @type {string} */ number) =>
  async (/** @type {Row} */ row, /** @type {Ask} */ ask) => {
    const token = await ask('shareToken/token', { billType, billCode: row[number] })
    return { token, content: { token, comnoName: '城东店' } }
  }
/** Only one of the shops has tasks of a warehouse, and these lists are asked for with a body. */
const asTask =
  (/** @type {string} */ list, /** @type {Row} */ wanted = {}) =>
  async (/** @type {Row} */ _row, /** @type {Ask} */ ask) => ({
    // Not everybody may read them.
    i: (await ask(list, { comno: '002', current: 1, size: 1, ...wanted }))?.records[0] ?? {},
  })
/** Where the platform's goods lie. */
const warehouse = { companyId: '9001', companyComno: '002', name: '广州分仓', classify: '1' }
const asOffer = async (/** @type {Row} */ _row, /** @type {Ask} */ ask) => ({
  content: (await ask('shopItem/pageItem', { ...warehouse, current: 1, size: 1 })).records[0],
})
/** One's own, with offers; this list is asked for with a body. */
const asEnquiry = async (/** @type {Row} */ _row, /** @type {Ask} */ ask) => {
  const { records } = await ask('shopapi/inquiry/inquiryPage', { status: 1, current: 1, size: 1 })
  return { id: records[0].id }
}
const inbound = 'enterm/page?comno=002&status=0'
/**
 * What a page is opened with when it shows little without: a query, or where the backend lists such records and what
 * the page takes of the first one.
 * @type {Record<string, [list: string, query: (row: Row, ask: Ask) => Row | Promise<Row>] | Row>}
 */
const openedWith = {
  'pages/access/add': [
    'customerm/page?',
    async (_row, ask) => ({
      content: (await ask('visitm/page', { isVisitOver: '0', current: 1, size: 1 }))?.records[0] ?? {},
    }),
  ],
  'pages/access/screen': { type: '1' },
  'pages/H5/baoJ': ['quotation/page?approval=1', asShared('baojia', 'pquotationcode')],
  'pages/H5/ruku': ['inm/page?approval=1', asShared('inm', 'pincode')],
  'pages/H5/xiaoshou': ['outm/page?approval=1', asShared('outm', 'poutcode')],
  'pages/capacity/adjustPrice/check/check': ['priceadjustm/page?approval=0', asRecord],
  'pages/capacity/adjustPrice/details/details': ['priceadjustm/page?approval=1', asBill],
  'pages/capacity/checkInventory/details/details': ['stockcheckm/page?approval=2', asBill],
  'pages/capacity/checkInventory/putCheck/putCheck': ['stockcheckm/page?approval=0', asRecord],
  'pages/capacity/enquiry/complainDetails': [
    'customerm/page?',
    async (_row, ask) => ({
      content: (await ask('complaint/page', { current: 1, size: 1 }))?.records[0] ?? {},
      complaintSource: 1,
    }),
  ],
  'pages/capacity/enquiry/complaint': ['quotation/inquiry/page?type=6', asContent],
  'pages/capacity/enquiry/details/details': [
    'quotation/inquiry/page?type=6',
    ({ quotationxcode: e, pquotationcode, status }) => ({ e, pquotationcode, status }),
  ],
  'pages/capacity/enquiry/evaluate': ['quotation/inquiry/page?type=6', asContent],
  'pages/capacity/enquiry/pjscreen': { screenType: '4' },
  'pages/capacity/enquiry/purchase': ['customerm/page?isblacklist=2', review],
  'pages/capacity/enquiry/supply': ['customerm/page?isblacklist=2', review],
  'pages/capacity/enquiry/returnDetails': [
    'quotation/inquiry/page?type=7',
    ({ quotationxcode: e, pquotationcode, status }) => ({ e, pquotationcode, status }),
  ],
  'pages/capacity/moveInventory/check/check': ['movewarem/page?approval=0', asRecord],
  'pages/capacity/moveInventory/details/details': ['movewarem/page?approval=1', asBill],
  'pages/capacity/offer/check/check': ['quotation/page?approval=0', asRecord],
  'pages/capacity/offer/details/details': ['quotation/page?approval=1', asBill],
  'pages/capacity/otheRexpend/details/details': ['other/expenses/page?approval=1', byNumber],
  'pages/capacity/otherIncome/details/details': ['other/income/page?approval=1', byNumber],
  'pages/capacity/outReturn/check/check': ['outm/returnPage?approval=0', asRecord],
  'pages/capacity/outReturn/close/close': ['outm/returnPage?approval=1', asBill],
  'pages/capacity/outReturn/close/settle/settle': ['outm/returnPage?approval=1', asRecord],
  'pages/capacity/profit/details/details': ['costlossm/page?approval=1', asBill],
  'pages/capacity/profit/save/save': ['costlossm/page?approval=0', asRecord],
  'pages/capacity/return/check/check': ['inm/returnPage?approval=0', asRecord],
  'pages/capacity/return/close/affirmClose/affirmClose': ['inm/returnPage?approval=2', asRecord],
  'pages/capacity/return/close/close': ['inm/returnPage?approval=2', asBill],
  'pages/collection/add': ['receivablem/pageReceivableDetails?', oneDebt],
  'pages/conserve/details': {
    name: '底盘件',
    index: 0,
    items: [{ value: '前减震器', products: [{ productNo: 'M1' }] }],
  },
  'pages/conserve/specific': { i: { productId: 1, models1: 'M1', images: [], properties: [] } },
  'pages/deposit/add': ['payablem/pagePaymentDetails?', oneDebt],
  'pages/goods/classGoods': { cangweiItem: warehouse },
  'pages/goods/goodsItem': [inbound, asOffer],
  'pages/goods/goodsList': { cangweiItem: warehouse, modelItem: { brand: '云岭' } },
  'pages/index/inquireEPC/details/details': { vin: 'LSVAA4180E2000001' },
  'pages/index/inquireEPC/details/oeSearch/oeSearch': { vin: 'LSVAA4180E2000001', key: '器' },
  'pages/index/inquireEPC/details/parts/parts': { i: { mcid: '0', brandCode: '100', num: '01', label: '发动机系统' } },
  'pages/index/inquireEPC/details/parts2/parts2': {
    i: { mcid: '0', brandCode: '100', num: '05', subGroup: '0501', label: '车身外观', name: '车身件' },
  },
  'pages/inventory/compile/compile': ['warehoused/page1?', asRecord],
  'pages/inventory/details2/details': ['warehoused/page1?', asRecord],
  'pages/inventory/screen/screen': { code: 'CP060101' },
  'pages/mallMenu/asbBj': ['shopapi/offer/page?', asEnquiry],
  'pages/mallMenu/enquiry': ['shopapi/offer/page?', asEnquiry],
  'pages/order/baojia': ['shopapi/offer/page?status=0', ({ inquiryId: id }) => ({ id })],
  'pages/mallMenu/details': { id: 100_001 },
  'pages/mallMenu/goods': { id: 100_001 },
  'pages/mallMenu/pay': { pick: 12.5 },
  'pages/mallMenu/settlement': { item: [{ itemId: 100_001, qty: 1 }], createType: 0 },
  'pages/order/details': ['shopapi/omsOrder/page?type=1&status=-1', ({ id }) => ({ id, typeUser: 1 })],
  'pages/order/shipments': ['shopapi/omsOrder/page?type=2&status=1', ({ id }) => ({ id })],
  'pages/order/vehicle': { id: 100_001 },
  'pages/outbound/address/address': ['customerm/page?isblacklist=0', customer],
  'pages/outbound/checkStorage/checkStorage1': ['outm/pageAllot?approval=1', asBill],
  'pages/outbound/checkStorage/checkStorage': ['outm/page?approval=1', asBill],
  'pages/outbound/checkStorage/settle/settle': ['outm/page?approval=1', asRecord],
  'pages/outbound/storageMsg/storageMsg': ['outm/page?approval=0', asRecord],
  'pages/outbound/storageMsg/putCheck/putCheck': ['outm/page?approval=0', asRecord],
  'pages/report/screen': { code: 'CP040107' },
  'pages/storage/checkStorage/checkStorage1': ['inm/pageAllot?approval=1', asBill],
  'pages/storage/index/diaobo': ['inm/pageAllot?approval=0', asBill],
  'pages/storage/checkStorage/checkStorage': ['inm/page?approval=1', asBill],
  'pages/storage/checkStorage/settle/settle': ['inm/page?approval=1', asRecord],
  'pages/storage/storageMsg/storageMsg': ['inm/page?approval=0', asRecord],
  'pages/storage/storageMsg/putCheck/putCheck': ['inm/page?approval=0', asRecord],
  'pages/user/message/detail': ['messageDetail/page?', ({ id: messageId }) => ({ messageId })],
  'pages/user/shopMsg/add/add': { code: 1 },
  'pages/user/shopMsg/add/maps/maps': { latitude: 23.2, longitude: 113.3 },
  'pages/user/standard/gonggongziliao/zhifu/zhifu': {
    e: 0,
    i: { id: 1, label: '支付方式', children: [{ id: 1001, pid: 1, name: '现金', comnocode: '' }] },
  },
  'pages/wmschuku/add': [inbound, asTask('leavem/page', { status: 0 })],
  'pages/wmsfahuo/add': [inbound, asTask('transportm/page')],
  'pages/wmsfahuochayi/add': [inbound, asTask('differencem/page')],
  'pages/wmsruku/add': [inbound, asRecord],
  'pages/wmsjianhuo/add': [inbound, asTask('pickm/page', { status: 2 })],
  'pages/wmsshangjia/add': ['enterm/page?comno=002&status=3', asRecord],
  'pages/wmsshouhuo/add': ['enterm/page?comno=002&status=1', asRecord],
  'pages/wmskucun/details': ['warehoused/page1?iscloud=1', asRecord],
  'pages/wmsyikuruku/add': ['movewarem/page?movetype=2&approval=1', asBill],
  'pages/wmsshouhuochayi/add': ['enterm/lackPage?comno=002', asRecord],
}

/** The address of a page, for a user who is signed in on this tab. */
async function addressOf(/** @type {Tab} */ tab, /** @type {string} */ path) {
  const given = openedWith[path]
  if (!given) return path
  /** @type {Ask} */
  const ask = (path, body) =>
    tab.evaluate(
      async ([path, body]) => {
        const token = JSON.parse(localStorage.getItem('Token') ?? '""')
        const headers = { token, 'Content-Type': 'application/json' }
        return (await (await fetch(`/api/${path}`, { headers, ...(body && { method: 'POST', body }) })).json()).data
      },
      /** @type {const} */ ([path, body && JSON.stringify(body)]),
    )
  const first = async (/** @type {string} */ list) => (await ask(`${list}&current=1&size=1`))?.records?.[0] ?? {}
  const query = Array.isArray(given) ? await given[1](await first(given[0]), ask) : given
  const text = (/** @type {unknown} */ value) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
  const told = Object.entries(query).filter(([, value]) => value !== null)
  const pairs = told.map(([key, value]) => `${key}=${encodeURIComponent(text(value))}`)
  return `${path}?${pairs.join('&')}`
}

/** The stand-in says so when it doesn't know a question, or stumbles over it. */
const isStandinFault = (/** @type {string} */ reply) => /演示(后台|目录)没有这个(功能|条件)|^\{"code":-11\b/.test(reply)

/**
 * Opens every page that is built, in several tabs side by side. `look` gets each one when it has come
 * to rest, with what went wrong until then.
 * @param {import('playwright-core').BrowserContext} context in which a user is signed in
 * @param {string} origin
 * @param {(page: import('playwright-core').Locator, path: string, faults: string[]) => Promise<unknown>} look
 * @param {string[]} [beginnings] of the paths that are wanted
 */
export async function openEveryPage(context, origin, look, beginnings = ['']) {
  const waiting = builtPages().filter((path) => beginnings.some((beginning) => path.startsWith(beginning)))
  async function work() {
    const tab = await context.newPage()
    tab.setDefaultTimeout(30_000)
    /** @type {string[]} */
    let faults = []
    tab.on('pageerror', (error) => faults.push(error.stack ?? error.message))
    tab.on('console', (message) => message.type() === 'error' && faults.push(message.text()))
    tab.on('response', async (response) => {
      const noted = faults
      if (!/\/(api|gateway)\//.test(response.url())) return
      const reply = await response.text().catch(() => '')
      if (isStandinFault(reply)) noted.push(reply)
    })
    const quiet = watchRequests(tab, 100)
    let opened = 0
    for (let path = waiting.shift(); path; path = waiting.shift()) {
      // A fresh start takes longer than a page, and so do pages that lie on many others, or under a question.
      if (opened++ % 10 === 0 || faults.length || (await tab.locator('.van-overlay:visible').count())) {
        await tab.goto('about:blank')
        await tab.goto(origin)
      }
      faults = []
      const address = await addressOf(tab, path)
      const page = pageAt(tab, path)
      const isOpen = openRoute(tab, address).then(
        () => true,
        () => false,
      )
      if (!(await isOpen)) faults.push('The page did not open')
      await quiet()
      await look(page, path, faults)
    }
    await tab.close()
  }
  await Promise.all(Array.from({ length: Math.max(2, Math.ceil(availableParallelism() / 2)) }, work))
}
