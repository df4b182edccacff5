import type { EpcItem, UserInfo } from '@/api/host'
import type { Done, Reply } from '@/api/request'

/** What a session leaves on the device, and what the device knows without one. */

/** Switches come as numbers or as texts, and are missing when nobody has set them. */
export type Switch = string | number | undefined

/** The shop's switches. */
export interface ShopSettings {
  /** Decimals of money. */
  SysPriceDecimalPlaces?: Switch
  /** "1", also when empty: goods are neither sold nor counted below zero. */
  negativeOutQty?: Switch
  /** "1": the price on paper stays when the selling price is typed. */
  SysfalsepriceEQprice?: Switch
  /** "1": the sales picker's filter sends its text as `value`, otherwise as `keyword`. */
  SysOutmCommodityOrientation?: Switch
  /** "1": nothing is bought for nothing. */
  SysInBillCostPriceCanZero?: Switch
  /** "0": freight is spread over the goods of a purchase. */
  SysOtherFee?: Switch
  /** "1": photos of work carry a watermark. */
  isWatermark?: Switch
  /** Where vehicles are looked up: "1" the catalogue gateway, "2" the backend. */
  SysCarSourceDefault?: Switch
  SysWmsScan?: Switch
  SysPickNeedBin?: Switch
  /** "1": lists of stock begin with goods that are sold out, too. */
  isZeroStock?: Switch
  /** JSON of the invoice that bills are checked with: {`invoicetype`, `taxrate`}. */
  userOutmInvoice?: string
  userOutmPaymentMethod?: string
  customernameRepetition?: Switch
  /** The credit limit of new customers. */
  addCustomermArrearLimit?: Switch
  /** Which of two plans pays commissions. */
  commissionParam?: Switch
}

/** The role's limits; "-1" and none mean no limit. */
export interface RoleLimits {
  /** The highest discount on a line, in percent. */
  outmDiscount?: Switch
  /** The lowest price after discount, in percent of the cost. */
  sellBelowCost?: Switch
  /** "1": sees what goods cost. */
  seeCost?: Switch
  /** "1": sees every document, "0": only the own ones. The same for customers and vehicles. */
  inquireDocument?: Switch
  vehsales?: Switch
  /** "1": sees how goods came in and went out. */
  inAndOut?: Switch
  /** The highest discount on a bill as a whole, and on all bills of a month. */
  accessories?: Switch
  singleMonth?: Switch
  /** "1": sees phone numbers in full. */
  phone?: Switch
}

export interface UserSettings {
  /** "0": purchases pick from all goods, not from the stock. */
  userInmCommodityOrientation?: Switch
  userInmAutomaticSettlement?: Switch
  /** "1": a cashier collects the money. */
  fixCashier?: Switch
}

/** The account as sign-in answers it. */
interface AccountRecord {
  id?: string | number
  usercode?: string
  username?: string
  /** "0" is an administrator. */
  usertype?: Switch
  cid?: string | number
  cclass?: string
  handphone1?: string | number
  userpic?: string
  headurl?: string
  isvoicemsg?: Switch
  /** Where claims are paid to. */
  openingbank?: string
  bankaccount?: string
}

export interface Shop {
  comno: string
  name: string
  companyName?: string
  id?: string | number
}

/** The firm, and how its enterprise messenger knows the app. */
interface CompanyRecord {
  name?: string
  isEnterpriseWechat?: Switch
  wxSchema?: string
  appid?: string
  agentid?: string
}

/** What the backend answers to a sign-in. */
export interface SignIn {
  user: AccountRecord
  systemList?: ShopSettings[]
  userSystemList?: UserSettings
  userOtherRoleDTO?: RoleLimits
  companyVO?: CompanyRecord
  token: { token: string }
}

/** Whom an account of the messenger is bound to. */
export interface BoundUser {
  cid: string | number
  handphone1: string
}
interface Proof {
  accessToken: string
  openid: string
  unionid: string
}
/** What the marketplace answers to a person's sign-in. */
interface MallSignIn {
  token: { token: string }
  userName?: string
  phone?: string
  userId?: string | number
}

/** A shop that is known under a phone number. */
export interface TiedShop {
  phone: string
  shopName: string
}

/** A figure of a summary, by the name that the backend gives it. */
export interface Figure {
  model: string
  num: number | string
}
type Summary = Reply<Figure[] | null>

interface Announcements {
  topBanner?: { imgurl: string; name: string }[]
  /** Seconds that each banner stays. */
  bannerTime?: number
  /** Number of the firm's theme. */
  appColour?: number | string
}

declare module '@/api/request' {
  interface Replies {
    login: Reply<SignIn, { shopList?: Shop[] }>
    wxLogin: Reply<{ users?: BoundUser[] }>
    loginofSms: Reply<SignIn, { shopList?: Shop[] }>
    bingdingUser: Reply<boolean | null>
    selectBingding: Done
    shopUserInfoLogin: Reply<MallSignIn>
    shopapiuserInfoUpdatePassword: Done
    smsCode: Reply<boolean | null>
    smsVerification: Reply<boolean | null>
    shopUserInfoRegister: Reply<boolean | null>
    getOpenShopByPhone: Reply<TiedShop[] | null>
    openShopApply: Done
    refreshToken: Reply<{ token?: string; userInfo?: Record<string, string | null> } | null>
    companyShop: Done
    adminShopPage1: Reply<Pick<Shop, 'comno' | 'name'>[] | null>
    /** Success means that the firm trades in parts. */
    getordinaryApi: Done
    comnoSystemParameterList: Reply<{ haswms?: string | number | null } | null>
    adminEpcSign: Reply<EpcItem | null>
    appUserCommonAdvertising: Reply<Announcements | null>
    appVersionNewestVersion: Reply<{
      version: string
      content?: string
      url?: string
      channel?: string | number
    } | null>
    shopGetPayeeCode: Reply<string | null>
    lyBrandBrandImage: Reply<unknown[] | null>
    shopapItemCollectionListIds: Reply<(string | number)[] | null>
    courseerpSignIn: Done
    amountAndCustomer: Reply<{ receiptAmount?: number | string; saleBillQty?: number | string } | null>
    erphomeIndTotal: Summary
    erphomeOutmTotal: Summary
    erphomePayoutmTotal: Summary
    erphomeQuotationxTotal: Summary
    erphomeStockcheckmTotal: Summary
    erphomeAuthorityTotal: Summary
    shareCustomerTotalApi: Summary
  }

  interface Requests {
    login: { username: string; password: string; cid: number; chooseRole: 0; uniAppCid: string }
    /** Whose account of the messenger it is. */
    wxLogin: Proof
    loginofSms: Proof & { cid: BoundUser['cid']; phone: string }
    bingdingUser: Omit<Proof, 'accessToken'> & { nickname?: string; headimgurl?: string }
    refreshToken: { appid: string; mobile?: string; openid: string }
    getOpenShopByPhone: { phone: string }
    smsCode: { phone: string; type: 1 }
    smsVerification: { phone: string; type: 1; code: string }
    shopUserInfoLogin: { phone: string; password: string }
    shopapiuserInfoUpdatePassword: { oldPassword: string; password: string; confirmPassword: string }
    appVersionNewestVersion: { phonetype: string; version: string }
    courseerpSignIn: { id: string; phone?: string }
  }
}

declare module '@/runtime/storage' {
  interface Stored {
    Token: string
    userToken: string
    UserInfo: UserInfo
    ShopList: Shop[]
    userItem: AccountRecord
    systemList: ShopSettings
    userSystemList: UserSettings
    userUsersystem: UserSettings
    userOtherRoleDTO: RoleLimits
    userRoleList: RoleLimits
    wxApi: CompanyRecord
    /** Who signed in last. Earlier versions kept the password with it, for all to read. */
    userAccount: { comnos?: string | number; username?: string; password?: string }
    /** Of that account; see `rememberPassword`. */
    password: string
    EpcItem: EpcItem | null
    pjTokenId: string
    /** Messages are said aloud. */
    tishiyinStore: boolean
    /** A session of the marketplace alone. */
    mallType: boolean
    /** Signed in, and not in a shop yet. */
    choosesShop: boolean
    gexinghua: boolean
    /** The firm trades in parts, and doesn't repair. */
    isPartsBusiness: boolean
    /** The code of a messenger sign-in. */
    code: string
    companyPay: object
    'vtr:Url': string
    'vtr:openURL': string
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/login/login': { query: { i?: number } }
    'pages/login/login1': { query: { i?: number } }
    /** With a `type` the account is bound to the user who is signed in. */
    'pages/login/wxLogin/wxLogin': { query: { type?: number | string }; answers: { backData: object } }
    'pages/login/useList': {
      /** With `type` "2" a shop is only chosen: another than `comno`, which the goods leave. */
      query: { type?: number | string; comno?: string }
      answers: { backData: { customercode: string; customername: string } }
    }
    'pages/login/webVIiew/webVIiew': { query: { url?: string; title?: string; strings?: string; back?: string } }
    'pages/index/allFunction/allFunction': { answers: { backData: object } }
  }
}
