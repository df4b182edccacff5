import { operations } from '../src/api/operations.ts'
import { type Call, refuse } from './call.ts'
import { known, load, type StoredDocument } from './engine.ts'
import type { Part } from './part.ts'
import { mustBeAllowed, mustHold } from './rights.ts'
import type { Params } from './rows.ts'
import type { World } from './world.ts'

/** For what can be done with a document of any kind. */
export const everyDocument = Object.values(import.meta.glob<Part>('./documents/*.ts', { eager: true })).flatMap(
  (part) => part.documents ?? [],
)

/** The bill with this number, of the documents that are meant. */
export function findBill(isMeant: (document: StoredDocument) => boolean, number: unknown, world: World) {
  for (const document of everyDocument.filter(isMeant)) {
    const bill = known(document, { [document.number[0]]: number }, world)
    if (bill) return { document, bill }
  }
  return undefined
}
/** The same for somebody who has to be allowed to open it, and names its shop. */
export function openBill(isMeant: (document: StoredDocument) => boolean, { number, comno }: Params, call: Call) {
  const found = findBill(isMeant, number, call.world) ?? refuse('单据不存在')
  const { operations: names, needs = '' } = found.document
  if (names.load) mustBeAllowed(operations[names.load].path, call)
  mustHold(needs, call)
  load(found.document, { ...found.bill, comno }, call)
  return found
}
