import type { Car } from '@/records/cars'
import type { FittingCar, MarketItem } from '@/records/market'

/** The car as people know it. Some services name its brand and year in the model, and some don't. */
export const carText = ({ brand, series, year, model = '' }: FittingCar) =>
  [...[brand, series, year].filter((part) => part && !model.includes(part)), model].join(' ')

type Offered = Pick<MarketItem, 'carBrand' | 'carSeries' | 'carYear' | 'carModel' | 'itemCarDTOList'>
/** What goods are asked for that fit a car. Without a series its model says no more than the brand. */
export const carQuery = ({ brand, series, year, modelName }: Car) => ({
  ...{ carBrand: brand, carSeries: series, carYear: year, carModel: series && modelName },
})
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
const noCar: FittingCar = { brand: '', series: '', year: '', model: '' }
/** Goods are offered for one of the cars that they fit: one that was deleted there is none of them any more. */
export const withFirstCar = <Item extends Offered>(item: Item): Item => {
  const { itemCarDTOList: cars } = item
  const isOne = (car: FittingCar) => carText(car) === carText(carOf(item))
  return !cars || cars.some(isOne) ? item : { ...item, ...asCarOf(cars[0] ?? noCar) }
}

/** The chosen car comes first among those that the goods fit, in place of one that was chosen here before. */
export function withCar(item: Offered, { brand, series, year, modelName }: Car) {
  const car = { brand, series, year, model: modelName }
  const others = (item.itemCarDTOList ?? []).filter((one) => {
    const text = carText(one)
    return text !== carText(car) && (one.id || text !== carText(carOf(item)))
  })
  return { ...asCarOf(car), itemCarDTOList: [car, ...others] }
}
