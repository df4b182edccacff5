import type { Car } from '@/records/cars'
import type { FittingCar, MarketItem } from '@/records/market'

/** The car as people know it. Some services name its brand and year in the model, and some don't. */
export const carText = ({ brand, series, year, model = '' }: FittingCar) =>
  [...[brand, series, year].filter((part) => part && !model.includes(part)), model].join(' ')

type Offered = Pick<MarketItem, 'carBrand' | 'carSeries' | 'carYear' | 'carModel' | 'itemCarDTOList'>
/** The car that goods are offered for. */
export const carOf = ({ carBrand = '', carSeries = '', carYear = '', carModel = '' }: Offered): FittingCar => ({
  brand: carBrand,
  series: carSeries,
  year: carYear,
  model: carModel,
})
const asCarOf = ({ brand, series, year, model }: FittingCar) => ({
  ...{ carBrand: brand, carSeries: series, carYear: year, carModel: model },
})
/** Some goods only have a list of cars that they fit. */
export const withFirstCar = <Item extends Offered>(item: Item): Item => {
  const [first] = item.itemCarDTOList ?? []
  return item.carModel || !first ? item : { ...item, ...asCarOf(first) }
}

/** The chosen car comes first among those that the goods fit. */
export function withCar({ itemCarDTOList }: Offered, { brand, series, year, modelName }: Car) {
  const car = { brand, series, year, model: modelName }
  const others = (itemCarDTOList ?? []).filter((one) => carText(one) !== carText(car))
  return { ...asCarOf(car), itemCarDTOList: [car, ...others] }
}
