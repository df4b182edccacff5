/** Paths that the catalogue gateway answers, by their first part. */
const paths = {
  carvin: ['getVehicleConfig', 'lyBsx', 'lyBsxModel', 'vinQuery', 'lyOil'],
  carItem: ['getByVin'],
  epc: [
    'epcQuery',
    'vinQuery',
    'engineFluid',
    'transmissionFluid',
    'getItemByVin',
    'lyItemByVin',
    'lyBrandLevel',
    'zpItemByVin',
    'getProductByLevelId',
    'zpBrandLevel',
    'agentEpc',
    'getAllCategory',
    'getImgPath',
    'cjmlVinSave',
    'getItemBrand',
    'getItemBrand1',
    'allCategory',
    'findOEList',
  ],
  supplier: ['vin'],
  mdqt: ['parseVin', 'parseInfo', 'parseTags', 'parseModel', 'parseArticle', 'parseReplace', 'parsePlace'],
  search: ['employee/get', 'employee/getByVin'],
  lyBrand: [
    'list',
    'lySeries',
    'getLevelIdByVin',
    'getProductByLevelId',
    'liYEngineOilQuery',
    'lyBrandLevel',
    'brandImage',
    'fdxcsq',
  ],
  lyProduct: ['product', 'applyCar', 'applyCarBrand'],
  carBatteryLog: ['page', 'buyVinBattery', 'getVinBattery', 'payVinBatteryCallback'],
  epcLog: ['saveVin', 'saveModel', 'savePart'],
  lyWiper: ['getWiper'],
  reductionDrive: ['getOne'],
}

const all = new Set(Object.entries(paths).flatMap(([first, rest]) => rest.map((path) => `${first}/${path}`)))

export const isGatewayPath = (path: string) => all.has(path)
