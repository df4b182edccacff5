import type { Params } from '../rows.ts'
import { paged } from '../rows.ts'
import { vehicles } from '../seed/goods.ts'
import type { Answers } from './answers.ts'
import { codeOf, isAmbiguous, isManual, modelOf, readModel } from './cars.ts'
import { diagramPicture, partPicture } from './pictures.ts'

/** What cars take for their care. Each model has oils, amounts and sizes of its own. */

const brands = ['恒骁', '睿川', '安驭']
const some = (origin: string, category: string, more: (place: number) => object = () => ({})) =>
  brands.map((brand, place) => ({
    productId: `${category}-${place}`,
    productNo: `YH${category.length}${100 + place}`,
    brand,
    models: `${category} ${'ABC'[place]}${place + 2}`,
    category,
    imgs: [place, place + 3].map((turn) => `${origin}/${partPicture(`${category}${turn}`)}`).join(),
    specification: '',
    notes: '',
    ...more(place),
  }))
const filters = ['机油滤清器', '空气滤清器', '空调滤清器', '燃油滤清器', '自动变速箱滤清器']

/** Cars with turbochargers take more oil of another kind. */
function oilOf(params: Params) {
  const isTurbo = modelOf(params).endsWith('T')
  return isTurbo
    ? { grade: 'API SP', ranges: '5W-', specification: '30', refilled: '4.8' }
    : { grade: 'API SN', ranges: '0W-', specification: '20', refilled: '3.9' }
}
const oils = (origin: string) =>
  some(origin, '机油', (place) => ({
    models: `全合成机油 ${['S7', 'S5', 'E3'][place]}`,
    type: ['SP', 'SP', 'SN'][place],
    specification: ['5W-30', '0W-20', '5W-40'][place],
    level: ['C3', 'GF-6A', ''][place],
    spare1: `全合成机油 ${['S7', 'S5', 'E3'][place]}<br>4L / 1L`,
    spare2: '低温启动顺畅，高温保护发动机',
    spare3: ['API SP<br>ACEA C3', 'API SP', ''][place],
    spare4: '汽油发动机',
  }))
const gearboxOils = (origin: string) =>
  some(origin, '变速箱油', (place) => ({
    models: `变速箱油 ${['ATF-6', 'ATF-8', 'DCT'][place]}`,
    spare1: ['88', '108', '128'][place],
    spare2: '200',
    spare3: place === 2 ? '3' : '',
  }))

export const upkeep: Answers = {
  'lyProduct/product': (params, { origin }) => {
    const model = modelOf(params)
    const entries = (...names: string[]) => names.map((category) => ({ category, products: some(origin, category) }))
    const costs = () => ({ spare1: '96', spare2: '150' })
    return {
      油液水: [
        ...entries('机油', '变速箱油', '制动液'),
        { category: '分动箱差速器', products: some(origin, '分动箱差速器', costs) },
        ...(/D$/.test(model) ? [] : [{ category: '减速器', products: some(origin, '减速器', costs) }]),
      ],
      易损件: [
        ...entries('机油滤清器', '火花塞', '蓄电池'),
        {
          category: '前雨刮片',
          products: some(origin, '前雨刮片', (place) => ({ type: '无骨', spare5: ['B9', 'H', 'X'][place] })),
        },
        ...entries('后雨刮片', '前雨刮接口卡扣'),
      ],
      滤清器: entries('机油滤清器'),
      底盘件: entries('前减震器', '前制动盘', '轮毂轴承'),
    }
  },
  /** The same model with another gearbox has another id. */
  'lyBrand/getLevelIdByVin': ({ vin }) => {
    const code = Number(codeOf(modelOf({ vin })))
    return isAmbiguous(vin) ? [String(code), String(code + vehicles.length)] : [String(code)]
  },
  'lyBrand/getProductByLevelId': ({ category }, { origin }) => {
    if (category !== '滤清器') {
      const lyCarProduct = { spare1: '4.5', spare2: '6.0', spare3: '7.0', spare4: '3.5' }
      return (category === '机油' ? oils(origin) : gearboxOils(origin)).map((lyProduct) => ({
        lyProduct,
        lyCarProduct,
      }))
    }
    return filters.flatMap((name) =>
      some(origin, name, (place) => ({
        spare4: name,
        spare6: brands[place],
        specification: place ? '' : '外径 66mm',
        notes: ['标准', '加强', ''][place],
      })).map((lyProduct) => ({ lyProduct, lyCarProduct: null })),
    )
  },
  'lyBrand/liYEngineOilQuery': ({ levelids }) => [{ Grade: oilOf({ levelId: String(levelids).split(',')[0] }).grade }],
  'epc/engineFluid': oilOf,
  'epc/transmissionFluid': (params, { origin }) => ({
    specification: isManual(params) ? 'MTF 75W-80' : 'ATF WS',
    refilled: Number(params.levelId) < vehicles.length ? '4.5' : '2.1',
    cyclicFilling: '',
    initialFill: '7.0',
    jtxhList: ['ZF-6', 'AW-3'].map((jtxh, place) => ({ jtxh, jtxhUrl: place ? '' : `${origin}/${partPicture(jtxh)}` })),
  }),
  'carvin/lyBsx': (_params, { origin }) => ({ bsx_zlf: '', bsx_xhji: diagramPicture(origin, 24) }),
  'carvin/lyBsxModel': () => ({ transmissionModel: 'A6F' }),
  'carvin/lyOil': (_params, { origin }) => ({ qcfyoil: diagramPicture(origin, 16), hcjywz: '', fdxfywz: '' }),
  'lyBrand/fdxcsq': () => ({
    driveMode: '四驱',
    fenDongXiang: '电控',
    fenDongXiangZhu: '0.8L',
    qianChaSu: '开放式',
    qianChaSuJiaZhu: '1.1L',
    houChaSu: '限滑式',
    houChaSuJiaZhu: '',
  }),
  'reductionDrive/getOne': (_params, { origin }) => ({
    qjsqoil: '0.9L',
    hjsqoil: '',
    qjsqhyoilImg: diagramPicture(origin, 16),
  }),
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
