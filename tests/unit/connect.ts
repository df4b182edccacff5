import { vi } from 'vitest'
import { $u, type CallName } from '@/api'
import { Answer } from '../../standin/call.ts'
import { handlers } from '../../standin/registry.ts'
import { openBackend } from './standin-data/backend.ts'

/** Refused; done, and not answered; neither; done, and the line stays dead; or dead from the start. */
export type Fault = 'refused' | 'lost' | 'unsent' | 'deaf' | 'down'

/** The stand-in, asked without a server, on which one operation can go wrong. */
export function connect() {
  const backend = openBackend()
  const line: { fault?: Fault; at?: CallName } = {}
  vi.spyOn($u, 'run').mockImplementation(async (name, params, options) => {
    const { fault, at } = line
    const isHit = name === at
    if (fault === 'down' || (isHit && fault === 'refused')) return undefined
    if (isHit && fault === 'unsent') return void options?.onUnanswered?.()
    const { world, session } = backend
    const call = { world, session, origin: '' }
    try {
      const answer = handlers[name as keyof typeof handlers]?.(JSON.parse(JSON.stringify(params ?? {})), call)
      if (isHit && fault) {
        if (fault === 'deaf') line.fault = 'down'
        options?.onUnanswered?.()
        return undefined
      }
      const { data, extra } = answer instanceof Answer ? answer : { data: answer, extra: undefined }
      return { code: 0, msg: '', data: JSON.parse(JSON.stringify(data ?? null)), extra }
    } catch {
      return undefined
    }
  })
  return { ...backend, line }
}
