import type { Car } from '@/records/cars'

/** False when not all levels were chosen. Such a car has no parts and no data. */
export const isWhole = ({ vin, mcid, levelId, zhikuId }: Car) => Boolean(vin || mcid || levelId || zhikuId)

/** The car as a text, made of its choices. */
export const wordsOf = ({ brand, series, year, salesName, emissionStandard }: Car) =>
  [brand, series, year, salesName, emissionStandard].filter(Boolean).join('/')
