import { loadEnv } from 'vite'
import { type EditionKey, editions } from '../src/settings/editions.ts'

/** Reads which firm this build is for, and its settings: those of its own file come before those that all share. */
export function readEdition(folder = '.') {
  const shared = loadEnv('', folder)
  const key = (shared.VITE_EDITION || 'ferrow') as EditionKey
  const edition = editions[key]
  if (!edition) throw new Error(`VITE_EDITION: there is no "${key}" among ${Object.keys(editions).join(', ')}.`)
  const own = Object.entries(loadEnv(key, folder)).filter(([, value]) => value !== '')
  return { key, edition, settings: { ...shared, ...Object.fromEntries(own) } }
}

/** The same for a package for phones. Ends the script without a backend: phones ask only theirs for new versions. */
export function readPackageEdition() {
  const read = readEdition()
  const { VITE_API_URL, VITE_USE_LOCAL_DATA } = read.settings
  // Importing this file through Vite has set "development", which the build would keep.
  process.env.NODE_ENV = 'production'
  if (VITE_API_URL || VITE_USE_LOCAL_DATA === 'true') return read
  console.error(
    'VITE_API_URL is not set: phones would find no backend. The README says how to try the stand-in on one.',
  )
  return process.exit(1)
}
