import { type Operation, type OperationName, operations } from '../src/api/operations.ts'

export const operationNames = Object.keys(operations) as OperationName[]

/** Method and path are all that arrives of an operation. Some share them. */
export function routeOf(name: OperationName) {
  const { method, baobiao, path }: Operation = operations[name]
  return `${method} ${baobiao ? 'top/' : ''}${path.split('?')[0]}`
}
