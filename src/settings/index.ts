import { type EditionKey, editions } from './editions'
import { baseOf, shareOf } from './share'

/**
 * The build's configuration. What differs between firms is in the edition table; addresses, keys and accounts come
 * from the build's environment (see .env.example), and a build without them runs on the stand-in backend.
 */
const env = import.meta.env

const context = (env.VITE_EDITION || 'ferrow') as EditionKey
/** The firm that the app is built for. */
export const edition = editions[context]

/** Lets a host that embeds the app point it at another backend. */
const hostDomain = (globalThis as { extConfig?: { domain?: string } }).extConfig?.domain

export const config = {
  context,
  /** Where the backend lives. */
  domain: baseOf(env.VITE_API_URL) || '/api',
  /** The address that requests go to. */
  requestDomain: baseOf(hostDomain || env.VITE_API_URL) || '/api',
  /** Answers every call from the sample data. */
  useLocalData: env.VITE_USE_LOCAL_DATA === 'true',
  secretId: env.VITE_OCR_SECRET_ID ?? '',
  secretKey: env.VITE_OCR_SECRET_KEY ?? '',
  PricePrecision: 2,
  share: shareOf(edition),
  pageAnimationType: 'slide-in-right',
  nofoundPath: '/pages/status/status',
  noAuthPages: ['/pages/status/status'],
}

/** Fixed values that the backend asks for with every call. */
export const secrets = {
  authorization: env.VITE_API_AUTHORIZATION ?? '',
  /** Also signs requests to the VIN service. */
  signingKey: env.VITE_API_SECRET_KEY ?? '',
}

/** Services beside the backend. A build without their addresses looks for them there. */
export const services = {
  partsApi: baseOf(env.VITE_PARTS_API_URL) || config.requestDomain,
  partsHost: baseOf(env.VITE_PARTS_HOST_URL) || config.requestDomain,
  partsPhone: env.VITE_PARTS_PHONE ?? '',
  partsPassword: env.VITE_PARTS_PASSWORD ?? '',
  /** The account that signed questions about vehicle numbers are asked with. */
  vinAccount: { userId: env.VITE_VIN_USER_ID || '0541', userName: env.VITE_VIN_USER_NAME || 'test' },
  vinData: baseOf(env.VITE_VIN_DATA_URL) || config.requestDomain,
  /** Where pictures of the parts catalogue lie that it names without a host. */
  catalogueImages: env.VITE_CATALOGUE_IMAGES_URL ?? '',
  geocoding: baseOf(env.VITE_GEOCODING_URL) || config.requestDomain,
  /** Pages from outside share through one of these, by edition. */
  shareApi: {
    prod: env.VITE_SHARE_API_PROD ?? '',
    ferrow: env.VITE_SHARE_API_FERROW ?? '',
    other: env.VITE_SHARE_API_OTHER ?? '',
  },
  geocodingKey: env.VITE_GEOCODING_KEY ?? '',
  /** Whom payment services know as the sender of a customer. */
  paymentHost: env.VITE_PAYMENT_HOST ?? '',
  /** Follows parcels; without its account the app tells only what the backend knows. */
  tracking: env.VITE_TRACKING_URL ?? '',
  trackingCustomer: env.VITE_TRACKING_CUSTOMER ?? '',
  trackingKey: env.VITE_TRACKING_KEY ?? '',
  /** Where pictures of an order's states lie; without them it has only their names. */
  orderImages: env.VITE_ORDER_IMAGES_URL ?? '',
  /** Web page of the assistant; empty where the firm has none. */
  assistant: env.VITE_ASSISTANT_URL ?? '',
}

/** Pictures that maps are made of, and whose they are. Without them a map has only its grid. */
export const tiles = { url: env.VITE_MAP_TILES_URL ?? '', credits: env.VITE_MAP_CREDITS ?? '' }

/** Proves who has signed a new version of the app's own code. */
export const updateKey = env.VITE_UPDATE_KEY ?? ''

export { version as appVersion } from '../../package.json'
