import type { Part } from './part.ts'

/** For what can be done with a document of any kind. */
export const everyDocument = Object.values(import.meta.glob<Part>('./documents/*.ts', { eager: true })).flatMap(
  (part) => part.documents ?? [],
)
