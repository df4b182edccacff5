import type { Handlers } from '../call.ts'

/** Files and links, for all documents and records. */
export const handlers: Handlers = {
  generalFileup({ file }, { world, origin }) {
    const url = `${origin}/${world.keepFile(file.type, file.content)}`
    return { urlimage: url, imgurl: url }
  },
  shareTokenToken: ({ billCode }) => `share-${billCode}`,
}
