import type { Done, Reply } from '@/api/request'

/** A car: read from its number, or chosen by model. */
export interface Car {
  /** Empty when it was chosen by model. */
  vin: string
  modelName: string
  /** Address of the brand's picture. */
  logo: string
  brand: string
  series: string
  year: string
  emissionStandard: string
  /** How its maker sells it. */
  salesName?: string
  /** Its place in the model library, or in the library's tree. */
  levelId: string
  zhikuId?: string
  /** Its place in the parts catalogue. */
  brandCode?: string
  mcid?: string
  vehicleConfig: Record<string, string> | ''
}

/** What a chooser of cars tells its opener. A skipped choice leaves a car of which only the brand may be known. */
export interface ChoosesCar {
  backData: { selectedList: Car }
}
/** "1": only a brand is wanted. */
interface ModelQuery {
  type?: string
  /** "2": the library's tree. */
  xkType?: string
}

declare module '@/routes' {
  interface Pages {
    /**
     * Goes on to the car's catalogue, unless its `type` says otherwise: "shoop" and "createShop" go back, "quanche" makes
     * it the current car first.
     */
    'pages/index/inquireEPC/cxchaxun/index/index2': {
      query: { type?: 'shoop' | 'quanche' | 'createShop'; saixuan?: string }
      answers: ChoosesCar
    }
    /** "1" goes back with the car. */
    'pages/index/inquireEPC/cxchaxun/index/index': { query: { type?: string }; answers: ChoosesCar }
    'pages/models/models': { query: ModelQuery; answers: ChoosesCar }
    'pages/models/modelsYh': { query: ModelQuery; answers: ChoosesCar }
    /** With a `car` it begins as far down as the library knows that one. */
    'pages/models/modelsYh1': { query: ModelQuery & { car?: Car }; answers: ChoosesCar }
    'pages/models/modelsYh2': { query: ModelQuery; answers: ChoosesCar }
    'pages/models/modelsData': { answers: { backData: { selectedList: string[] } } }
  }
}

/** What the vehicle data service knows of a car. */
export interface CarData {
  modelName: string
  brandImg?: string
  brand?: string
  series?: string
  year?: string
  emissionStandard?: string
  levelId?: string
  vehicleConfig?: Record<string, string>
  transmissionType?: string
  transmissionDescription?: string
  dctType?: string
  gearNumber?: string | number
}

declare module '@/api/request' {
  interface Replies {
    carvinGetVehicleConfig: Reply<CarData | null>
    /** The parts that fit a car. */
    epCcarItemGetByVin: Reply<{ itemCode: string }[] | null>
    epCgetProductByLevelId: Reply<{ lyProduct?: { models?: string[] | string } | null }[] | null>
    /** What was looked up is noted. */
    epcLogSaveVin: Done
    epcLogSaveModel: Done
    epcLogSavePart: Done
  }

  interface Requests {
    carvinGetVehicleConfig: { vin?: string; levelId?: string; isIdentify?: true }
    epCcarItemGetByVin: { vin: string; userCode?: string; userName?: string }
    epCgetProductByLevelId: { isAll: true; levelIds: string[] }
    epcLogSaveVin: CarData & { vin: string }
    epcLogSaveModel: CarData
  }
}
