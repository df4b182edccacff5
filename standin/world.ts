import type { Params, Session } from './call.ts'
import type { Switches } from './control.ts'
import { writeBills } from './seed/bills.ts'
import { type Firm, newFirm } from './seed/firm.ts'

/** One backend with its data in memory. */
export class World {
  private static template?: Firm
  readonly sessions = new Map<string, Session>()
  readonly shortcuts = new Map<string, Params[]>()
  readonly files = new Map<string, { type: string; content: Buffer }>()
  switches: Switches = {}
  private id = 100_000
  readonly users
  readonly shops
  readonly customers
  readonly suppliers
  readonly categories
  readonly items
  readonly stock
  readonly dictionaries
  readonly outm: Params[] = []
  readonly inm: Params[] = []

  constructor() {
    World.template ??= newFirm()
    const firm = structuredClone(World.template)
    this.users = firm.users
    this.shops = firm.shops
    this.customers = firm.customers
    this.suppliers = firm.suppliers
    this.categories = firm.categories
    this.items = firm.items
    this.stock = firm.stock
    this.dictionaries = firm.dictionaries
    writeBills(this)
  }

  nextId() {
    return ++this.id
  }
  /** Gives the file's address below the backend's. */
  keepFile(type: string, content: Buffer) {
    const path = `files/${this.nextId()}`
    this.files.set(path, { type, content })
    return path
  }
}
