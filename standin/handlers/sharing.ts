import type { Handlers } from '../call.ts'
import { signPolicy } from '../storage.ts'

/** Files and links, for all documents and records. */
export const handlers: Handlers = {
  generalFileup({ file }, { world, origin }) {
    const url = `${origin}/${world.keepFile(file.type, file.content)}`
    return { urlimage: url, imgurl: url }
  },
  /** Lets the app put one file straight into the storage, within the hour. */
  generalOssPolicy: ({ fileName }, { origin }) => ({
    host: `${origin}/storage`,
    dir: `uploads/${fileName}`,
    accessid: 'standin',
    ...signPolicy(),
  }),
  shareTokenToken: ({ billCode }) => `share-${billCode}`,
}
