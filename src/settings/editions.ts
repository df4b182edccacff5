import { Capacitor } from '@capacitor/core'

/**
 * One code base is built for several firms. This table has what they are called; their addresses, numbers and accounts
 * come from the build's environment.
 */
interface Names {
  /** Product name. */
  name: string
  /** Title of the catalogue tab. */
  indexText: string
  /** Who signs the agreements and supports the app, where it isn't the product's name. */
  firm?: string
  /** The firm's name over the opened agreements, where it is yet another one. */
  heading?: string
  /** Title of the firm's web site; empty where the app shows none. */
  website?: string
  /** The service number is dialled, but not written out. */
  hidesPhone?: true
}

const maker: Names = { name: 'Velmora', indexText: 'Velmora', heading: 'Tarskio' }
const names = {
  ferrow: { name: 'Selwarde', indexText: 'Dovrin', website: 'Selwarde' },
  galdo: { name: 'Orvessa', indexText: 'Velmora', firm: 'Lunsard', website: '', hidesPhone: true },
  drevant: { name: 'Brimholt', indexText: 'Brimholt' },
  kessan: { name: 'Kestrune', indexText: 'Kestrune' },
  palvo: { name: 'Palvane', indexText: 'EPC', website: 'Grenwick', hidesPhone: true },
  sorvin: { name: 'Sorvik', indexText: 'Sorvik', firm: 'Morrant', hidesPhone: true },
  prod: maker,
  test: maker,
  pemby: maker,
  dev: maker,
} satisfies Record<string, Names>

export type EditionKey = keyof typeof names

const env = import.meta.env

/** Where the app lies on the web, perhaps in a folder. */
const here = location.origin + location.pathname.replace(/\/[^/]*$/, '')

/** The account with which an app store reviews the app; it isn't asked to update. */
const reviewer = (phone = '') => ({ id: env.VITE_REVIEW_SHOP ?? '', phone })

export function edition(key: EditionKey) {
  const { name, indexText, firm = name, heading = firm, website = 'Velmora', hidesPhone }: Names = names[key]
  const agreement = (kind: string, url = '') => ({ title: firm + kind, heading: heading + kind, url })
  const phone = env.VITE_SERVICE_PHONE ?? ''
  return {
    name,
    indexText,
    firm,
    /** Web site that shows shared documents; on the web it can be the app itself. */
    site: env.VITE_SHARE_SITE || (Capacitor.isNativePlatform() ? '' : here),
    /** Web site on which customers rate how they were served. The app has no page for that. */
    ratings: env.VITE_SHARE_SITE ?? '',
    /** Logo, also the picture of shared links. */
    login: env.VITE_LOGO_URL ?? '',
    /** The app's page in the store. */
    store: env.VITE_STORE_URL ?? '',
    terms: {
      service: agreement('服务条款', env.VITE_TERMS_URL),
      privacy: agreement('隐私保护协议', env.VITE_PRIVACY_URL),
    },
    /** Number to dial, and what is written of it. */
    phone: { number: phone, shown: hidesPhone ? '' : phone },
    website: { title: website, url: website && (env.VITE_WEBSITE_URL ?? '') },
    /** Pictures with the codes that lead to the service account and to the public account. */
    codes: { service: env.VITE_SERVICE_CODE_URL ?? '', followers: env.VITE_FOLLOWERS_CODE_URL ?? '' },
    account: env.VITE_REVIEW_SHOP
      ? {
          android: reviewer(env.VITE_REVIEW_PHONE),
          ios: reviewer(env.VITE_REVIEW_PHONE_IOS || env.VITE_REVIEW_PHONE),
        }
      : null,
  }
}
