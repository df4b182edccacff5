import type { Handlers } from '../call.ts'
import { bills } from './bills.ts'
import { home } from './home.ts'
import { reference } from './reference.ts'
import { session } from './session.ts'
import { trade } from './trade.ts'

export const handlers: Handlers = {
  ...session,
  ...home,
  ...reference,
  ...trade,
  ...bills,
  generalFileup({ file }, { world, origin }) {
    const url = `${origin}/${world.keepFile(file.type, file.content)}`
    return { urlimage: url, imgurl: url }
  },
}
