import { loading } from '@/runtime/feedback'
import { config } from '@/settings'
import type { OperationName } from './operations'

/**
 * Answers without a backend: for builds that try the app on sample data, and for calls that no operation stands for.
 */

const ok = { code: 0, data: true }
const reply = (data: unknown) => ({ code: 0, data })
const page = (records: object[]) =>
  reply({
    records,
    total: records.length,
    size: 20,
    current: 1,
    pages: 1,
    orders: [],
    hitCount: false,
    searchCount: true,
  })
const unavailable = { code: -1, msg: '该功能暂未开放', data: null }

/** What pages call without an operation of the backend behind it. */
const unserved = {
  carInformationPage: page([]),
  groupFindtree: reply([]),
  shopItemPageAllItem: page([]),
  zpBrandLevel: reply([]),
  generalOssPolicy: unavailable,
  /** "3" would say that the money has come. */
  procureOrdersGetPayStatus: reply('0'),
  procureOrdersquotationToOrder: unavailable,
  templatetFindList: reply([]),
  userInfoPage: ok,
  wxLoginUserInfo: reply({
    id: '1001',
    cid: '1000',
    appid: 'sample-app',
    apptype: '1',
    openid: 'sample-openid',
    nickname: '陈立',
    sex: '1',
    city: '杭州',
    country: '中国',
    province: '浙江',
    phone: '13800000001',
    language: 'zh_CN',
    headimgurl: '',
    sessionkey: 'c2FtcGxlLXNlc3Npb24ta2V5',
  }),
  wxPhoneSecretLogin: signedIn(),
}
type SampleName = keyof typeof unserved
/** Whatever can be called. */
export type CallName = OperationName | SampleName

/** Three segments, as real tokens have them, and worth nothing. */
function token() {
  return ['{"alg":"none"}', '{"sub":"sample"}', 'unsigned'].map((part) => btoa(part).replace(/=+$/, '')).join('.')
}
function signedIn() {
  return reply({
    token: token(),
    userInfo: {
      id: '1001',
      cid: '1000',
      appid: 'sample-app',
      nickname: '陈立',
      phone: '13800000001',
      openid: 'sample-openid',
      unionid: 'sample-unionid',
      customercode: 'K0001',
      customername: '陈立',
    },
    shopList: [
      { name: '城东店', comno: '001' },
      { name: '城西店', comno: '002' },
    ],
  })
}

const address = {
  id: '31',
  name: '陈立',
  phone: '13800000001',
  province: '浙江省',
  city: '杭州市',
  county: '西湖区',
  address: '文三路 1 号',
  isdefault: 1,
  createdate: '2026-01-05 09:30:00',
  modifydate: '2026-01-05 09:30:00',
}

const shop = {
  id: '1',
  name: '城东汽配店',
  shortName: '城东店',
  comno: '001',
  province: '浙江省',
  city: '杭州市',
  area: '上城区',
  address: '秋涛路 18 号',
  contactPerson: '陈立',
  contactTelephone: '0571-80000001',
  logo: '',
  businessHours: '08:00-18:00',
  wechatOrder: '1',
  labelInfo: '保养,轮胎,钣喷',
  longitude: '120.190',
  latitude: '30.250',
  introduce: '主营常用车型的保养件与易损件',
  startbusiness: '08:00',
  endbusiness: '18:00',
}

const clerk = {
  id: '7',
  username: '1007',
  name: '林小雨',
  usercode: 'U007',
  sex: '女',
  duty: '服务顾问',
  station: '前台',
  handphone1: '13800000007',
  remarks: '',
  sort: '1',
  description: '<p>从业八年</p>',
}

const vehicle = {
  id: '11',
  brand: '大众',
  cmodel: '朗逸',
  vehicleattr1: '1.6L',
  vehicleattr2: '2021',
  vehiclecode: 'C0011',
  registerno: '浙A00001',
  engineno: 'E000001',
  vin: 'LSVAA4180E2000001',
  lastinmileage: '32000',
  insurancedays: '120',
}

const goods = [
  ['G001', '机油滤清器', '35.000000', 1, '滤清器'],
  ['G002', '前刹车片', '240.000000', 1, '制动'],
  ['S001', '小保养工时', '80.000000', 0, '保养'],
].map(([code, name, shopprice, type, category]) => ({
  code,
  name,
  recommend: '1',
  promotion: '0',
  latestoffers: '0',
  marketprice: shopprice,
  shopprice,
  image: '',
  buycount: '12',
  type,
  category,
}))

const orderLine = {
  itemcode: 'G002',
  itemname: '前刹车片',
  price: '240.000000',
  qty: '1',
  amount: '240.000000',
  totalamount: '240.000000',
  image: '',
}
const order = {
  id: '501',
  code: 'M202601050001',
  comno: '001',
  comnoname: '城东店',
  status: '0',
  price: '240.000000',
  amount: '240.000000',
  discountamount: '0.000000',
  totalqty: '1',
  ordertype: '1',
  itemqty: '1',
  ispay: '0',
  paytype: '',
  receivername: address.name,
  receiverphone: address.phone,
  receiverprovince: address.province,
  receivercity: address.city,
  receiverregion: address.county,
  receiveraddress: address.address,
  items: [orderLine],
  text: '待付款',
  seconds: '1800',
}

const parcel = {
  carrycode: 'W001',
  poutcode: 'CK202601050001',
  deliverycode: 'FH202601050001',
  carryname: '同城快运',
  carryinvoiceno: 'SF000000001',
  goodsnumber: '1',
  goodscount: '1',
  goodsweight: '2.500000',
  goodsfreight: '12.000000',
  packer: '赵明',
  dispatcher: '赵明',
  deliveryman: '孙强',
  receivename: address.name,
  receivephone: address.phone,
  receiveprovince: address.province,
  receivecity: address.city,
  receivearea: address.county,
  receiveaddress: address.address,
  remark: '',
  images: '',
  status: '1',
  outList: [{ functioncode: 'P0401', itemcode: 'G002', itemname: '前刹车片', qty: '1', price: '240.000000' }],
}

const activity = {
  activitycode: 'HD0001',
  activityname: '冬季保养特惠',
  jointotal: '26',
  status: '1',
  paytype: '1',
  payprice: '99.000000',
}

const area = (id: string, areaname: string, parentId: string, fullAddress = areaname) => ({
  id,
  areaname,
  parentId,
  fullAddress,
})
const link = (name: string) => ({ url: '', icon: '', name, show: 1, showName: name })
const shown = (list?: object[]) => ({ show: 1, ...(list && { list }) })

/** A consumer's shop front. */
const shopFront: Record<string, unknown> = {
  wxGetPhoneVerify: reply('246810'),
  wxPhoneNumberLogin: signedIn(),
  refreshToken: reply({ token: token() }),
  globalSettingData: reply({
    userpage: {
      money: shown([{ ...link('余额'), num: '0' }]),
      common: { ...shown([link('我的车辆'), link('地址管理')]), col: 4 },
      invite: shown(),
      carinfo: shown(),
      carorder: shown([link('待付款'), link('已完成')]),
      shoporder: shown(),
      navigation: shown(),
      bottomBanner: shown(),
      distribution: shown(),
    },
    shopInfo: { name: shop.shortName, comno: shop.comno },
    primaryColor: 5,
    tabBarList: ['首页', '分类', '询价', '门店', '购物车', '我的'].map((name, indexid) => ({
      name,
      show: 1,
      indexid,
      showName: name,
    })),
    isShop: 1,
    merchantInfo: { name: '城东汽配' },
  }),
  provinceList: reply([area('330000', '浙江省', '0'), area('320000', '江苏省', '0')]),
  cityareaList: reply([area('330100', '杭州市', '330000', '浙江省杭州市')]),
  vehicleBrandList: {
    code: 0,
    msg: 'ok',
    timestamp: '1767576600000',
    data: [{ index: 'D', list: [{ id: '1', imgname: '', name: '大众', firstchr: 'D', ishot: 1 }] }],
  },
  vehicleModelList: reply([{ imgname: '', name: '朗逸', list: [{ name: '朗逸 2021 款 1.6L' }] }]),
  shopNavigation: reply([shop]),
  shopDetails: reply({ ...shop, picture: [] }),
  vehicleList: reply([vehicle]),
  vehicleDetail: reply(vehicle),
  vehicleAdd: ok,
  vehicleUpdate: ok,
  vehicleDelete: ok,
  bulterList: reply([clerk]),
  bulterDetail: reply({ ...clerk, userpic: '' }),
  mallHomeData: reply({
    goodsType: [{ hasItem: true, item: ['滤清器', '制动'], type: 1, title: '配件' }],
    carouselTopList: [],
    carouselBottomList: [],
    serverList: goods.filter(({ type }) => type === 0),
    partsList: goods.filter(({ type }) => type === 1),
    cartTotal: '1',
    price: '240.000000',
  }),
  mallCatesGoodsList: page(goods),
  mallGoodsDetail: reply({
    itemcode: 'G002',
    itemname: '前刹车片',
    attribute1: '四片装',
    attribute2: '',
    attribute3: '',
    attribute4: '',
    attribute5: '制动',
    groupno: '',
    unit: '套',
    title: '前刹车片',
    introduction: '适用多款紧凑型轿车',
    marketprice: '260.000000',
    shopprice: '240.000000',
    coverphoto: '',
    slide: '',
    description: '<p>低噪音配方</p>',
    purchaselimit: '0',
    purchaselimitqty: '0',
    skulist: [
      { specificationname: '四片装', itemcode: 'G002', itemname: '前刹车片', shopprice: '240.000000', salesqty: '30' },
    ],
  }),
  mallCartAdd: reply(1),
  mallCartList: reply([
    {
      id: '61',
      skuname: '四片装',
      skucode: 'G002',
      hassku: '1',
      qty: '1',
      price: '240.000000',
      salesqty: '30',
      image: '',
      status: '1',
      message: '',
    },
  ]),
  mallCartDelete: ok,
  mallCartClean: ok,
  mallOrderList: page([order]),
  mallOrderAdd: reply('2026010500000001'),
  mallOrderCancel: ok,
  mallOrderDetail: reply({
    ...order,
    functioncode: 'M0006',
    cashierdate: '',
    histories: [{ process: '下单', content: '提交订单', createsonname: '陈立', createdate: '2026-01-05 09:30:00' }],
  }),
  mallOrderCreatePay: { path: 'client/wechatpay/payment' },
  mallOrderDetailPay: { path: 'client/wechatpay/frontOrderPayment' },
  mallAddressList: reply([address]),
  mallAddressDetail: reply(address),
  mallAddressAdd: ok,
  mallAddressUpdate: ok,
  mallAddressDelete: ok,
  mallAddressDefault: reply(address),
  mallOrderLogicList: reply([parcel]),
  mallOrderLogicDetail: reply(parcel),
  activityTokerList: reply({ records: [{ ...activity, coverimg: '' }], total: 1 }),
  activityTokerDetail: reply({
    ...activity,
    type: '1',
    activitydescribe: '到店保养立减',
    expirestartdate: '2026-01-01 00:00:00',
    expireenddate: '2026-02-28 23:59:59',
    bgmusic: '',
    details: '<p>每车限一次</p>',
    registerinfo: [{ type: 'input', field: 'phone', name: '手机号', config: {} }],
    prizeList: [],
    activityconfig: {},
    looktotal: '320',
    sharetotal: '41',
    buytotal: '26',
    storeList: [shop],
    system: { tel: shop.contactTelephone, qrcode: '' },
    rank: [],
    join: [{ nickname: '陈立', headurl: '', remark: '', createdate: '2026-01-05 09:30:00' }],
    joinImageList: [],
    user: {},
    statustext: '进行中',
    userstatus: '0',
    userstatustext: '未参加',
  }),
  InquiryList: reply({ records: [{}, {}, {}], total: 3 }),
}

const samples: Record<string, unknown> = { ...shopFront, ...unserved }

/** The sample of an operation, a copy for each caller; those without one are acknowledged. */
export async function getJson(name: string): Promise<unknown> {
  if (config.useLocalData) await travel()
  return JSON.parse(JSON.stringify(samples[name] ?? ok))
}

/** A build on sample data should feel like one on a network. */
async function travel() {
  const done = loading('请求中...')
  await new Promise((resolve) => setTimeout(resolve, Math.random() * 2000))
  done()
}
