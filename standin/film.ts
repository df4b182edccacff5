import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Call } from './call.ts'

const film = readFileSync(join(import.meta.dirname, 'seed/lesson.mp4'))
const path = 'files/lesson.mp4'
/** The address of the one film that the stand-in has. */
export function filmAt({ world, origin }: Pick<Call, 'world' | 'origin'>) {
  world.files.set(path, { type: 'video/mp4', content: film })
  return `${origin}/${path}`
}
