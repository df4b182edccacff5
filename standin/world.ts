import type { Login, Params } from './call.ts'
import type { Switches } from './control.ts'
import { writeBills } from './seed/bills.ts'
import { type Firm, newFirm } from './seed/firm.ts'
import { writeMessages } from './seed/messages.ts'
import { newParameters } from './seed/settings.ts'

/** One backend with its data in memory. */
export class World {
  private static template?: Firm
  readonly sessions = new Map<string, Login>()
  readonly shortcuts = new Map<string, Params[]>()
  readonly files = new Map<string, { type: string; content: Buffer }>()
  /** Who may ask the vehicle catalogue. */
  readonly catalogueTokens = new Set<string>()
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
  readonly parameters = newParameters()
  readonly messages: Params[] = []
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
    writeMessages(this)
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
