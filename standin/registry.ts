import { answersOf } from './answers.ts'
import type { Handler, Handlers } from './call.ts'
import { countersFor } from './counters.ts'
import type { Part } from './part.ts'
import { operationNames, routeOf } from './routes.ts'
import { unclaimed } from './unclaimed.ts'

/** All answers of the parts. Two to one question are an error, since one of them would never be heard. */
export function gather(parts: Part[]): Handlers {
  const routes = new Map<string, Handler>()
  const answers = [
    answersOf(parts.flatMap(({ documents = [] }) => documents)),
    countersFor(parts),
    ...parts.map(({ handlers = {} }) => handlers),
  ]
  for (const [name, handler] of answers.flatMap(entriesOf)) {
    if ((routes.get(routeOf(name)) ?? handler) !== handler) throw new Error(`${name} has two answers`)
    routes.set(routeOf(name), handler)
  }
  for (const [name, handler] of entriesOf(unclaimed)) if (!routes.has(routeOf(name))) routes.set(routeOf(name), handler)
  return Object.fromEntries(operationNames.map((name) => [name, routes.get(routeOf(name))]))
}
const entriesOf = (handlers: Handlers) => Object.entries(handlers) as [keyof Handlers, Handler][]

/** By their file's path. */
export const parts = import.meta.glob<Part>(['./documents/*.ts', './handlers/*.ts'], { eager: true })
export const handlers = gather(Object.values(parts))
