import type { Car } from '@/records/cars'

/** Half a car, of which somebody chose only the brand, has no parts and no figures of its own. */
export const isWhole = ({ vin, mcid, levelId, zhikuId }: Car) => Boolean(vin || mcid || levelId || zhikuId)

/** The car in the words with which it was chosen. */
export const wordsOf = ({ brand, series, year, salesName, emissionStandard }: Car) =>
  [brand, series, year, salesName, emissionStandard].filter(Boolean).join('/')
