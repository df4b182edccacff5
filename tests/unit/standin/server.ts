import { createServer, type IncomingMessage, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll } from 'vitest'
import { type OperationName, operations } from '../../../src/api/operations.ts'
import { type AccountName, accounts } from '../../../standin/accounts.ts'
import type { Switches } from '../../../standin/control.ts'
import { backend } from '../../../standin/index.ts'

const server = createServer((request, response) => {
  request.url = request.url?.replace(/^\/api/, '')
  backend(request, response)
})
beforeAll(() => new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve)))
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

interface Sent {
  host: string
  method?: string
  headers?: Record<string, string>
  body?: string | Buffer
}
export const send = (path: string, { host, method = 'GET', headers, body }: Sent) =>
  new Promise<{ status?: number; headers: IncomingMessage['headers']; body: Buffer }>((resolve, reject) => {
    const { port } = server.address() as AddressInfo
    request({ port, host: '127.0.0.1', path: `/api/${path}`, method, headers: { ...headers, host } }, (response) => {
      const chunks: Buffer[] = []
      response.on('data', (chunk) => chunks.push(chunk))
      response.on('error', reject)
      response.on('end', () =>
        resolve({ status: response.statusCode, headers: response.headers, body: Buffer.concat(chunks) }),
      )
    })
      .on('error', reject)
      .end(body)
  })

let hosts = 0
/** A phone at a backend of its own, or at the one that is named. */
export function openLine(host = `phone${++hosts}.test`) {
  let token = ''
  async function ask(name: OperationName, params: object = {}) {
    const { path, method } = operations[name]
    const query = method === 'GET' ? `?${new URLSearchParams(params as Record<string, string>)}` : ''
    const headers = { token, 'Content-Type': 'application/json' }
    const reply = await send(path + query, { host, method, headers, body: query ? undefined : JSON.stringify(params) })
    return JSON.parse(reply.body.toString())
  }
  return {
    host,
    ask,
    async signIn(name: AccountName = 'admin') {
      const { shop, account, password } = accounts[name]
      const reply = shop
        ? await ask('login', { cid: Number(shop), username: account, password })
        : await ask('shopUserInfoLogin', { phone: account, password })
      token = reply.data.token.token
      return token
    },
    control: (switches: Switches) => send('standin', { host, method: 'POST', body: JSON.stringify(switches) }),
  }
}
