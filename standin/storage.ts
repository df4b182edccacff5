import { createHmac, randomUUID } from 'node:crypto'
import type { Params } from './rows.ts'
import type { World } from './world.ts'

/** A storage for large files beside the backend. It takes what the backend has signed. */

const secret = randomUUID()
const mostBytes = 104_857_600
const sign = (policy: string) => createHmac('sha1', secret).update(policy).digest('base64')

/** For one file under one name: whoever has it can't write over another. */
export function signPolicy(key: string) {
  const expiration = new Date(Date.now() + 3_600_000).toISOString()
  const conditions = [{ key }, ['content-length-range', 0, mostBytes]]
  const policy = Buffer.from(JSON.stringify({ expiration, conditions })).toString('base64')
  return { policy, signature: sign(policy) }
}

/** Gives the HTTP status. */
export function storeFile({ key, policy, signature, success_action_status: success, file }: Params, world: World) {
  if (signature !== sign(String(policy))) return 403
  const { expiration, conditions } = JSON.parse(Buffer.from(policy, 'base64').toString())
  if (new Date(expiration) < new Date() || conditions[0].key !== key) return 403
  if (file.content.length > mostBytes) return 400
  world.files.set(`storage/${key}`, file)
  return Number(success) || 204
}
