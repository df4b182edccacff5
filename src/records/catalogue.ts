/** The parts catalogue: groups, subgroups with a drawing, and parts. Requests send these records back unchanged. */

/** Identifies a car for the catalogue, by its vehicle number or its model. */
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
  /** The id of its drawing. */
  mid: string
  name: string
  /** The path of its picture. */
  imageLarge?: string
  /** 1: it has subgroups instead of a drawing. */
  hasChild?: number | string
  num: string
  level?: number | string
  fullPath?: string
  subGroup: string
  /** The subgroup above it, if there is one. */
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
/** A part found by a search, with its drawing. */
export interface FoundPart extends Part, CatalogueCar {
  url?: string
  mCid?: string
  mid: string
  num: string
  subGroup: string
}
/** Prices by part number. */
export type PriceTags = Record<string, { salePrice?: string | number } | undefined>

/** A banner on the catalogue's first page. */
export interface CatalogueSlide {
  imgurl: string
  link?: string
}

declare module '@/runtime/storage' {
  interface Stored {
    /** 1: the catalogue's car was found by its number, 2: by its model. */
    inquireCar: 1 | 2
    inquireCarItem: { vin: string } | { name?: string; series?: { name: string }; model?: { name: string } }
  }
}
