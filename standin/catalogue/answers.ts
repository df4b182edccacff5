import type { Params } from '../rows.ts'
import type { World } from '../world.ts'

/** What answers need beside the question. */
export interface Place {
  world: World
  /** Where pictures of the catalogue are found. */
  origin: string
}
/** Answers by path. They give the reply's `data`, or more of it. A path that ends in a slash takes a code, as `code`. */
export type Answers = Record<string, (params: Params, place: Place) => unknown>

export class Body {
  constructor(readonly fields: object) {}
}
