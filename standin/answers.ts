import type { OperationName } from '../src/api/operations.ts'
import { type Call, type Handler, type Handlers, refuse } from './call.ts'
import { change, create, known, list, load, type StoredDocument, take } from './engine.ts'
import { mustHold } from './rights.ts'
import { routeOf } from './routes.ts'
import type { Params } from './rows.ts'

interface Action {
  document: StoredDocument
  /** Told apart by what the record is, or by what the new one or the list shall be. */
  by: 'number' | 'kind'
  run: Handler
}
function actionsOf(document: StoredDocument) {
  const { operations, steps = {} } = document
  const { save, update, load: one, list: page } = operations
  const actions: [OperationName, Action][] = []
  const add = (name: OperationName | undefined, by: Action['by'], run: Handler) =>
    name && actions.push([name, { document, by, run }])
  add(save, 'kind', (sent, call) => create(document, sent, call))
  add(page, 'kind', (sent, call) => list(document, sent, call))
  add(update, 'number', (sent, call) => change(document, sent, call))
  add(one, 'number', (sent, call) => load(document, sent, call))
  for (const step of Object.keys(steps) as OperationName[])
    add(step, 'number', (sent, call) => take(document, step, sent, call))
  return actions
}

const isMeant = ({ code, is }: StoredDocument, sent: Params) => is?.(sent) ?? sent.functioncode === code
function choose(actions: Action[], sent: Params, { world }: Call) {
  const [first] = actions as [Action]
  if (actions.length === 1) return first
  if (first.by === 'number') {
    const looksLike = ({ document: { number } }: Action) => String(sent[number[0]]).startsWith(number[1])
    return actions.find(({ document }) => known(document, sent, world)) ?? actions.find(looksLike) ?? first
  }
  return actions.find(({ document }) => isMeant(document, sent)) ?? refuse('单据类型不明')
}
const answerWith =
  (actions: Action[]): Handler =>
  (sent, call) => {
    const { document, run } = choose(actions, sent, call)
    mustHold(document.needs ?? '', call)
    return structuredClone(run(sent, call))
  }

/** What nobody could tell apart later is an error from the start. */
function checkAll(documents: StoredDocument[], routes: Map<string, Action[]>) {
  const double = (texts: string[]) => texts.find((text, place) => texts.indexOf(text) < place)
  const prefix = double(documents.map(({ number }) => number[1]))
  if (prefix) throw new Error(`Two documents have numbers that begin with ${prefix}`)
  for (const [route, actions] of routes) {
    const code = double(actions.flatMap(({ by, document }) => (by === 'kind' && !document.is ? document.code : [])))
    if (code) throw new Error(`Two documents with the code ${code} share ${route}`)
  }
}

/** One answer to each path, whichever documents share it. */
export function answersOf(documents: StoredDocument[]): Handlers {
  const actions = documents.flatMap(actionsOf)
  const routes = new Map<string, Action[]>()
  for (const [name, action] of actions) routes.set(routeOf(name), [...(routes.get(routeOf(name)) ?? []), action])
  checkAll(documents, routes)
  const answers = new Map([...routes].map(([route, shared]) => [route, answerWith(shared)]))
  return Object.fromEntries(actions.map(([name]) => [name, answers.get(routeOf(name))]))
}
