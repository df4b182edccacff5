import { loadEnv } from 'vite'
import { type EditionKey, editions } from '../src/settings/editions.ts'

/** The firm that this build is for, and its settings: those in its own file come before those that all share. */
export function readEdition() {
  const key = (loadEnv('', '.').VITE_EDITION || 'ferrow') as EditionKey
  const edition = editions[key]
  if (!edition) throw new Error(`VITE_EDITION: there is no "${key}" among ${Object.keys(editions).join(', ')}.`)
  return { key, edition, settings: loadEnv(key, '.') }
}
