/** A setting, as a number or as text. Undefined when it was never set. */
export type Switch = string | number | undefined

/** The settings of the shop. */
export interface ShopSettings {
  /** Decimals of money. */
  SysPriceDecimalPlaces?: Switch
  /** "1" or empty: stock can't go below zero. */
  negativeOutQty?: Switch
  /** "1": typing a selling price doesn't change the price on printed bills. */
  SysfalsepriceEQprice?: Switch
  /** "1": the sales picker's filter sends its text as `value`, otherwise as `keyword`. */
  SysOutmCommodityOrientation?: Switch
  /** "1": a purchase price can't be 0. */
  SysInBillCostPriceCanZero?: Switch
  /** "0": the freight of a purchase is spread over its goods. */
  SysOtherFee?: Switch
  /** "1": photos of work carry a watermark. */
  isWatermark?: Switch
  /** Where vehicles are looked up: "1" the catalogue gateway, "2" the backend. */
  SysCarSourceDefault?: Switch
  SysWmsScan?: Switch
  SysPickNeedBin?: Switch
  /** "1": stock lists also show sold-out goods at first. */
  isZeroStock?: Switch
  /** The invoice type with which bills are checked, as JSON: {`invoicetype`, `taxrate`}. */
  userOutmInvoice?: string
  userOutmPaymentMethod?: string
  customernameRepetition?: Switch
  /** The credit limit of new customers. */
  addCustomermArrearLimit?: Switch
  /** Which of the two commission plans is used. */
  commissionParam?: Switch
}

/** The limits of the user's role. "-1" or undefined: no limit. */
export interface RoleLimits {
  /** The highest discount on a line, in percent. */
  outmDiscount?: Switch
  /** The lowest price after discount, in percent of the cost. */
  sellBelowCost?: Switch
  /** "1": sees the cost of goods. */
  seeCost?: Switch
  /** "1": sees all documents, "0": only his own. The second is for customers and vehicles. */
  inquireDocument?: Switch
  vehsales?: Switch
  /** "1": sees purchases and sales of goods. */
  inAndOut?: Switch
  /** The highest discount on a whole bill, and on all bills of a month. */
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

/** The account, from the reply to a sign-in. */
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
  /** The bank account for expense claims. */
  openingbank?: string
  bankaccount?: string
}

/** The signed-in user. */
export interface UserInfo {
  userID?: string
  usercode?: string
  username?: string
  name?: string
  phone?: string
  openid?: string
  unionid?: string
  avatar?: string
  cclass?: string
  /** Company. */
  cid?: string | number
  companyVO?: string
  /** Current shop. */
  comno?: string
  comnoName?: string
}

/** Connection to the catalogue gateway. */
export interface EpcItem {
  urlpath: string
  token: string
  channel: string
  currentTime: string
  comno: string
  cid: string
  baseUrl?: string
}

export interface Shop {
  comno: string
  name: string
  companyName?: string
  id?: string | number
}

/** The firm, and the ids of the app in its enterprise messenger. */
interface CompanyRecord {
  name?: string
  isEnterpriseWechat?: Switch
  wxSchema?: string
  appid?: string
  agentid?: string
}

/** The reply to a sign-in. */
export interface SignIn {
  user: AccountRecord
  systemList?: ShopSettings[]
  userSystemList?: UserSettings
  userOtherRoleDTO?: RoleLimits
  companyVO?: CompanyRecord
  token: { token: string }
}

/** A user to whom a messenger account is bound. */
export interface BoundUser {
  cid: string | number
  handphone1: string
}
export interface Proof {
  accessToken: string
  openid: string
  unionid: string
}
/** The reply to a sign-in at the marketplace. */
export interface MallSignIn {
  token: { token: string }
  userName?: string
  phone?: string
  userId?: string | number
}

/** A shop that is registered with a phone number. */
export interface TiedShop {
  phone: string
  shopName: string
}

/** A figure of a summary. `model` is its name in the backend. */
export interface Figure {
  model: string
  num: number | string
}

export interface Announcements {
  topBanner?: { imgurl: string; name: string }[]
  /** How many seconds each banner shows. */
  bannerTime?: number
  /** Number of the firm's theme. */
  appColour?: number | string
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
    /** The last account that signed in. Earlier versions stored its password here, as plain text. */
    userAccount: { comnos?: string | number; username?: string; password?: string }
    /** The password of that account. See `rememberPassword`. */
    password: string
    EpcItem: EpcItem | null
    pjTokenId: string
    /** True: messages are read aloud. */
    tishiyinStore: boolean
    /** True: signed in to the marketplace only. */
    mallType: boolean
    /** True: signed in, but the shop isn't chosen yet. */
    choosesShop: boolean
    gexinghua: boolean
    /** True: the firm sells parts and doesn't repair. */
    isPartsBusiness: boolean
    /** The code of a messenger sign-in. */
    code: string
    companyPay: object
    'vtr:Url': string
    'vtr:openURL': string
  }
}
