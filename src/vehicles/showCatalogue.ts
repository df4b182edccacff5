import type { Car } from '@/records/cars'
import { redirectPage } from '@/runtime/pages'
import type { Choice } from './ladder'

/** The parts of a car that was chosen by model, in the place of its chooser. */
export const showCatalogue = ({ brandCode, mcid, brand: title }: Car, carTypes: Choice[]) =>
  redirectPage('pages/index/inquireEPC/details/details', { brandCode, mcid, title, carTypes })
