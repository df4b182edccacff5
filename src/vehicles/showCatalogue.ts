import type { Car } from '@/records/cars'
import { redirectPage } from '@/runtime/pages'
import type { Choice } from './useCarLevels'

/** Opens the parts of a car that was chosen by model, in place of the page on which it was chosen. */
export const showCatalogue = ({ brandCode, mcid, brand: title }: Car, carTypes: Choice[]) =>
  redirectPage('pages/index/inquireEPC/details/details', { brandCode, mcid, title, carTypes })
