/**
 * One code base is built for several firms, and an entry here is all that the code knows of one. Its addresses, numbers
 * and accounts are settings of the build, in a file of their own: see the README.
 */
export interface Edition {
  /** Product name. */
  name: string
  /** By this, phones and stores know the app. It never changes once somebody has it. */
  id: string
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
  /** Whose courses people sign in to. */
  school?: string
  /** The catalogue tab leads into the marketplace between businesses; everywhere else it is the mall of the suppliers. */
  hasMarket?: true
  /** Its packages read vehicle numbers and plates with cameras of their own, and ask no cloud service. */
  hasCameras?: true
  /** What an order of its repair shops is called, where that isn't 维修单. */
  repairOrder?: string
  /** What is attached to an expense claim goes straight into the storage. */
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
