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
  /** The backend's address. */
  domain: baseOf(env.VITE_API_URL) || '/api',
  /** The address to which requests go. A host app may change it. */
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

/** Other services. Most are expected at the backend's address, if they have none of their own. */
export const services = {
  partsApi: baseOf(env.VITE_PARTS_API_URL) || config.requestDomain,
  partsHost: baseOf(env.VITE_PARTS_HOST_URL) || config.requestDomain,
  partsPhone: env.VITE_PARTS_PHONE ?? '',
  partsPassword: env.VITE_PARTS_PASSWORD ?? '',
  vinData: baseOf(env.VITE_VIN_DATA_URL) || config.requestDomain,
  /** The host of catalogue pictures whose address comes without one. */
  catalogueImages: env.VITE_CATALOGUE_IMAGES_URL ?? '',
  geocoding: baseOf(env.VITE_GEOCODING_URL) || config.requestDomain,
  /** Used by web pages from outside for sharing, by edition. */
  shareApi: {
    prod: env.VITE_SHARE_API_PROD ?? '',
    ferrow: env.VITE_SHARE_API_FERROW ?? '',
    other: env.VITE_SHARE_API_OTHER ?? '',
  },
  geocodingKey: env.VITE_GEOCODING_KEY ?? '',
  /** Sent to payment services as the referer. */
  paymentHost: env.VITE_PAYMENT_HOST ?? '',
  /** Tracks parcels. Without its account the app shows only what the backend knows. */
  tracking: env.VITE_TRACKING_URL ?? '',
  trackingCustomer: env.VITE_TRACKING_CUSTOMER ?? '',
  trackingKey: env.VITE_TRACKING_KEY ?? '',
  /** The address of the pictures for the states of an order. Without it only their names show. */
  orderImages: env.VITE_ORDER_IMAGES_URL ?? '',
  /** The assistant's web page; empty if the firm has none. */
  assistant: env.VITE_ASSISTANT_URL ?? '',
}

/** The tiles of maps, and the credits for them. Without tiles a map shows only a grid. */
export const tiles = { url: env.VITE_MAP_TILES_URL ?? '', credits: env.VITE_MAP_CREDITS ?? '' }

/** The public key that checks the signature of new versions of the app's code. */
export const updateKey = env.VITE_UPDATE_KEY ?? ''

export { version as appVersion } from '../../package.json'
