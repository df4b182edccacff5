import { paged } from '../rows.ts'
import { vehicles } from '../seed/goods.ts'
import type { Answers } from './answers.ts'
import { codeOf, modelOf, readModel } from './cars.ts'
import { diagramPicture, partPicture } from './pictures.ts'

/** What cars take for their care. */

const product = (origin: string, category: string, place: number, more: object = {}) => ({
  productId: `${category}-${place}`,
  productNo: `YH${category.length}${100 + place}`,
  brand: ['恒骁', '睿川', '安驭'][place % 3],
  models: `${category} ${place + 1}型`,
  category,
  imgs: `${origin}/${partPicture(`${category}${place}`)}`,
  specification: ['标准', '加强'][place % 2],
  notes: '',
  ...more,
})
const some = (origin: string, category: string, more?: object) =>
  [0, 1, 2].map((place) => product(origin, category, place, more))
const filters = ['机油滤清器', '空气滤清器', '空调滤清器', '燃油滤清器']

export const upkeep: Answers = {
  'lyProduct/product': (params, { origin }) => {
    modelOf(params)
    const entries = (...names: string[]) => names.map((category) => ({ category, products: some(origin, category) }))
    return {
      油液水: entries('机油', '变速箱油', '制动液', '分动箱差速器', '减速器'),
      易损件: [
        ...entries('机油滤清器', '火花塞'),
        { category: '前雨刮片', products: some(origin, '前雨刮片', { spare5: 'B9' }) },
        ...entries('前雨刮接口卡扣'),
      ],
      底盘件: entries('前减震器', '前制动盘'),
    }
  },
  'lyBrand/getLevelIdByVin': (params) => [codeOf(modelOf(params))],
  'lyBrand/getProductByLevelId': ({ category }, { origin }) => {
    const products =
      category === '滤清器'
        ? filters.flatMap((name) => some(origin, name, { spare4: name }))
        : some(origin, String(category), { type: 'SP', specification: '5W-30', spare1: '68', spare2: '30' })
    return products.map((lyProduct) => ({ lyProduct, lyCarProduct: { spare1: '4.5' } }))
  },
  'lyBrand/liYEngineOilQuery': () => [{ Grade: 'API SP' }],
  'epc/engineFluid': () => ({ grade: 'API SP', ranges: '5W-', specification: '30', refilled: '4.5' }),
  'epc/transmissionFluid': () => ({ specification: 'ATF WS', refilled: '4.5', cyclicFilling: '', initialFill: '7.0' }),
  'carvin/lyBsx': (_params, { origin }) => ({ bsx_zlf: '', bsx_xhji: diagramPicture(origin, 4) }),
  'carvin/lyBsxModel': () => ({ transmissionModel: 'A6F' }),
  'carvin/lyOil': (_params, { origin }) => ({ qcfyoil: diagramPicture(origin, 3), hcjywz: '', fdxfywz: '' }),
  'lyBrand/fdxcsq': () => ({ driveMode: '四驱', fenDongXiang: '电控', fenDongXiangZhu: '0.8', qianChaSuJiaZhu: '1.1' }),
  'reductionDrive/getOne': () => ({ qjsqoil: '0.9', hjsqoil: '' }),
  'lyWiper/getWiper': () => [
    { productCategoryName: '前雨刮片', wiperInterface: 'B8', mainWiperSize: '26', auxiliaryWiperSize: '16' },
    { productCategoryName: '后雨刮片', wiperInterface: 'R1', mainWiperSize: '12', auxiliaryWiperSize: '' },
  ],
  'lyProduct/applyCarBrand': () => [...new Set(vehicles.map((model) => readModel(model).brand))],
  'lyProduct/applyCar': (params) =>
    paged(
      vehicles
        .flatMap((model) => ['2019', '2020', '2021', '2022'].map((year) => ({ ...readModel(model), year })))
        .map(({ brand, series, engine: displacement, year }) => ({ brand, series, year, displacement }))
        .filter(({ brand }) => !params.brand || brand === params.brand),
      params,
    ),
  'epcLog/savePart': () => null,
}
