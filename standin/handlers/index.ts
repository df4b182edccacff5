import type { Handlers } from '../call.ts'
import { areas } from './areas.ts'
import { bills } from './bills.ts'
import { categories } from './categories.ts'
import { customers } from './customers.ts'
import { dictionaries } from './dictionaries.ts'
import { describedForms } from './forms.ts'
import { goods } from './goods.ts'
import { home } from './home.ts'
import { messages } from './messages.ts'
import { parameters } from './parameters.ts'
import { session } from './session.ts'
import { shops } from './shops.ts'
import { staff } from './staff.ts'
import { suppliers } from './suppliers.ts'

export const handlers: Handlers = {
  ...session,
  ...home,
  ...messages,
  ...parameters,
  ...areas,
  ...describedForms,
  ...dictionaries,
  ...customers,
  ...suppliers,
  ...staff,
  ...shops,
  ...categories,
  ...goods,
  ...bills,
  generalFileup({ file }, { world, origin }) {
    const url = `${origin}/${world.keepFile(file.type, file.content)}`
    return { urlimage: url, imgurl: url }
  },
}
