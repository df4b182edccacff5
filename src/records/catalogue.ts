import type { Reply } from '@/api/request'

/** A car's parts, from the large groups down to a number. What stands here goes back to the catalogue as it came. */

/** A car as the catalogue is asked for it: by its number, or by its model. */
export interface CatalogueCar {
  vin?: string
  brandCode?: string
  mcid?: string
}
export interface PartGroup extends CatalogueCar {
  num: string
  label: string
  img?: string
}
export interface PartSubgroup extends CatalogueCar {
  /** Of its drawing. */
  mid: string
  name: string
  /** Under which its picture comes. */
  imageLarge?: string
  /** 1: it has groups of its own, and no drawing. */
  hasChild?: number | string
  num: string
  level?: number | string
  fullPath?: string
  subGroup: string
  /** The group above it, where that is a subgroup, too. */
  pName?: string
  /** The large group. */
  label?: string
}
export interface Part {
  pid: string
  label: string
  model?: string
  remark?: string
  /** Its number on the drawing, and its position. */
  pnum?: string | number
  itid?: string
}
/** A part that was looked for, and the drawing on which it is. */
export interface FoundPart extends Part, CatalogueCar {
  url?: string
  mCid?: string
  mid: string
  num: string
  subGroup: string
}
/** What parts cost, by their number. */
export type PriceTags = Record<string, { salePrice?: string | number } | undefined>

/** A picture above the ways into the catalogue. */
export interface CatalogueSlide {
  imgurl: string
  link?: string
}

declare module '@/api/request' {
  interface Replies {
    mallHomeData: Reply<{ carouselTopList?: CatalogueSlide[] } | null>
  }
}

declare module '@/routes' {
  interface Pages {
    /** With a `type` the camera opens at once. */
    'pages/index/inquireEPC/cjhchaxun/cjhchaxun': { query: { type?: number } }
    'pages/index/inquireEPC/details/details': {
      /** A number, or a car that was chosen by model, with what was chosen on the way. */
      query: CatalogueCar & { title?: string; carTypes?: { value: string; name: string }[] }
    }
    'pages/index/inquireEPC/details/parts/parts': { query: { i: PartGroup; above?: PartSubgroup } }
    'pages/index/inquireEPC/details/parts2/parts2': {
      /** With a `type` nothing lies between the drawing and the car. */
      query: { i: PartSubgroup | FoundPart; type?: number }
    }
    'pages/index/inquireEPC/details/oeSearch/oeSearch': { query: CatalogueCar & { key?: string } }
  }
}

declare module '@/runtime/storage' {
  interface Stored {
    /** 1: the catalogue's car was named by its number, 2: by its model. */
    inquireCar: 1 | 2
    inquireCarItem: { vin: string } | { name?: string; series?: { name: string }; model?: { name: string } }
  }
}
