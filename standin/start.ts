import type { Call } from './call.ts'
import { daysAgo, today } from './dates.ts'
import { rowsOf, type StoredDocument } from './engine.ts'
import { openAccounts } from './journals/accounts.ts'
import { openShelves } from './journals/stock.ts'
import type { Part } from './part.ts'
import { openPast } from './past.ts'
import { parts } from './registry.ts'
import { newFirm } from './seed/firm.ts'
import { World } from './world.ts'

/** The firm with its past, as the parts' seeds write it. */
export function writeWorld(written: typeof parts) {
  const world = new World()
  const firm = newFirm()
  for (const [name, rows] of Object.entries(firm)) world.table<object>(name).push(...rows)
  const opening: Call = { world, origin: '', session: { usercode: 'Y001', comno: '001' }, at: daysAgo(365) }
  openAccounts(opening)
  const left = new Map(Object.entries(written))
  function seed([path, part]: [string, Part]) {
    if (left.delete(path)) part.seed?.(openPast(world, firm, path, writtenBefore))
  }
  function writtenBefore(document: StoredDocument) {
    for (const entry of left) if (entry[1].documents?.includes(document)) seed(entry)
    return rowsOf(document, world)
  }
  for (const entry of left) seed(entry)
  openShelves(opening)
  return world
}

let morning: { day: string; world: World } | undefined

/** A fresh backend. They are all alike, so its past is written once a day. */
export function openWorld() {
  if (morning?.day !== today()) morning = { day: today(), world: writeWorld(parts) }
  return new World(morning.world)
}
