/** One code base is built for several firms. Addresses and accounts come from the build's environment. */
export type EditionKey =
  'ferrow' | 'galdo' | 'drevant' | 'kessan' | 'palvo' | 'sorvin' | 'prod' | 'test' | 'pemby' | 'dev'

interface Agreement {
  title: string
  url: string
}

export interface Edition {
  /** Product name. */
  name: string
  /** Title of the catalogue tab. */
  indexText: string
  /** Web site that shows shared documents. */
  site: string
  /** Logo, the picture of shared links. */
  login: string
  /** The app's page in the store. */
  store: string
  terms: { service: Agreement; privacy: Agreement }
  /** The accounts with which an app store reviews the app. */
  account: { android: ReviewAccount; ios: ReviewAccount } | null
}
interface ReviewAccount {
  id: string
  phone: string
}

const env = import.meta.env

function reviewAccounts(): Edition['account'] {
  const id = env.VITE_REVIEW_SHOP
  if (!id) return null
  const phone = env.VITE_REVIEW_PHONE ?? ''
  return { android: { id, phone }, ios: { id, phone: env.VITE_REVIEW_PHONE_IOS ?? phone } }
}

/** In agreements two firms go by another name than their product. */
const edition = (name: string, indexText: string, firm = name): Edition => ({
  name,
  indexText,
  site: env.VITE_SHARE_SITE ?? '',
  login: env.VITE_SHARE_LOGO ?? '',
  store: env.VITE_STORE_URL ?? '',
  terms: {
    service: { title: `${firm}服务条款`, url: env.VITE_TERMS_URL ?? '' },
    privacy: { title: `${firm}隐私保护协议`, url: env.VITE_PRIVACY_URL ?? '' },
  },
  account: reviewAccounts(),
})

/** A development build has no edition of its own and shares nothing. */
export const editions: Record<EditionKey, Edition | undefined> = {
  ferrow: edition('Selwarde', 'Dovrin'),
  galdo: edition('Orvessa', 'Velmora', 'Lunsard'),
  drevant: edition('Brimholt', 'Brimholt'),
  kessan: edition('Kestrune', 'Kestrune'),
  palvo: edition('Palvane', 'EPC'),
  sorvin: edition('Sorvik', 'Sorvik', 'Morrant'),
  prod: edition('Velmora', 'Velmora'),
  test: { ...edition('Velmora', 'Velmora'), account: null },
  pemby: { ...edition('Velmora', 'Velmora'), account: null },
  dev: undefined,
}
