/**
 * One code base is built for several firms, and an entry here is all that the code knows of one. Its addresses, numbers
 * and accounts are settings of the build, in a file of their own: see the README.
 */
export interface Edition {
  /** Product name. */
  name: string
  /** The app's id on phones and in app stores. It must never change. */
  id: string
  /** Title of the catalogue tab. */
  indexText: string
  /** The firm's name in the agreements and for support, if it isn't the product's name. */
  firm?: string
  /** The firm's name above the opened agreements, if that is another one. */
  heading?: string
  /** Title of the firm's web site; empty if the app shows none. */
  website?: string
  /** The number of the customer service is dialled, but doesn't show. */
  hidesPhone?: true
  /** The title of the question with which a user checks in to a course. */
  school?: string
  /** The catalogue tab opens the marketplace between businesses, in place of the suppliers' mall. */
  hasMarket?: true
  /** Its packages read vehicle numbers and plates with cameras of their own, and ask no cloud service. */
  hasCameras?: true
  /** The name of a repair order, if it isn't 维修单. */
  repairOrder?: string
  /** Attachments of expense claims are uploaded straight to the file storage. */
  storesAttachments?: true
}

const maker: Edition = { name: 'Velmora', id: 'com.velmora.app', indexText: 'Velmora', heading: 'Tarskio' }
const table = {
  ferrow: {
    name: 'Selwarde',
    id: 'com.selwarde.app',
    indexText: 'Dovrin',
    website: 'Selwarde',
    school: 'Selwarde学苑',
    hasMarket: true,
    hasCameras: true,
  },
  galdo: {
    name: 'Orvessa',
    id: 'com.orvessa.app',
    indexText: 'Velmora',
    firm: 'Lunsard',
    website: '',
    hidesPhone: true,
    storesAttachments: true,
  },
  drevant: { name: 'Brimholt', id: 'com.brimholt.app', indexText: 'Brimholt' },
  kessan: { name: 'Kestrune', id: 'com.kestrune.app', indexText: 'Kestrune' },
  palvo: { name: 'Palvane', id: 'com.palvane.app', indexText: 'EPC', website: 'Grenwick', hidesPhone: true },
  sorvin: {
    name: 'Sorvik',
    id: 'com.sorvik.app',
    indexText: 'Sorvik',
    firm: 'Morrant',
    repairOrder: '改装单',
    hidesPhone: true,
    storesAttachments: true,
  },
  prod: maker,
  test: maker,
  pemby: maker,
  dev: maker,
} satisfies Record<string, Edition>

export type EditionKey = keyof typeof table
export const editions: Record<EditionKey, Edition> = table
