import { expect, test } from 'vitest'
import { accounts } from '../../../standin/accounts.ts'
import type { Fault } from '../../../standin/control.ts'
import { openLine, send } from './server.ts'

test('only who has signed in is answered, until the login runs out', async () => {
  const { ask, signIn, control } = openLine()
  const { shop, account } = accounts.admin
  expect((await ask('customermPage')).code).toBe(40006)
  expect(await ask('login', { cid: Number(shop), username: account, password: 'wrong' })).toMatchObject({
    code: -13,
    msg: '账号或密码错误，请重新输入',
  })
  await signIn()
  expect((await ask('customermPage')).code).toBe(0)
  await control({ expire: true })
  expect((await ask('customermPage')).code).toBe(40006)
  await signIn()
  expect((await ask('customermPage')).code).toBe(0)
})

test('each address has data of its own, which can start anew', async () => {
  const [one, other] = [openLine(), openLine()]
  await one.signIn()
  await other.signIn()
  const unread = async ({ ask }: typeof one) => (await ask('messageDetailCountNum')).data
  const before = await unread(one)
  await one.ask('messageDetailAppBatchReader', { type: 2 })
  expect(await unread(one)).toBeLessThan(before)
  expect(await unread(other)).toBe(before)
  await one.control({ reset: true })
  await one.signIn()
  expect(await unread(one)).toBe(before)
})

const faults: [Fault, object][] = [
  [
    { fault: 'refuse', code: -12, msg: '余额不足' },
    { code: -12, msg: '余额不足' },
  ],
  [{ fault: 'break', status: 503 }, { failed: 'SyntaxError' }],
  [{ fault: 'drop' }, { failed: 'Error' }],
  [{ fault: 'hang' }, { failed: 'patience' }],
]
test.each(faults)('a fault on demand meets one call: %o', async (fault, expected) => {
  const { ask, signIn, control } = openLine()
  await signIn()
  await control({ calls: { '*': { ...fault, times: 1 } } })
  const patience = new Promise((resolve) => setTimeout(resolve, 200, { failed: 'patience' }))
  const failing = ask('userUpdIsvoicemsg', { id: 101, isvoicemsg: 2 }).catch(({ name }) => ({ failed: name }))
  expect(await Promise.race([failing, patience])).toMatchObject(expected)
  const { data } = await ask('user', { usercode: 'Y001' })
  expect(data.isvoicemsg).toBe(fault.fault === 'drop' ? 2 : '1')
})

test('a fault finds an operation by each of its names', async () => {
  const { ask, signIn, control } = openLine()
  await signIn()
  await control({ calls: { entermPage1: { fault: 'refuse' } } })
  expect((await ask('entermPage1')).code).toBe(-13)
  expect((await ask('pickmPage')).code).toBe(0)
})

test('what nobody answers is refused by name', async () => {
  const { ask, signIn, host } = openLine()
  const token = await signIn()
  expect(await ask('unboundWx')).toMatchObject({ code: -1, msg: expect.stringContaining('unboundWx') })
  const { body } = await send('no/such/thing', { host, headers: { token } })
  expect(JSON.parse(body.toString())).toMatchObject({ code: -1, msg: expect.stringContaining('no/such/thing') })
})

test('a picture that was sent can be fetched, and a web page is no page of the app’s address', async () => {
  const { host, signIn } = openLine()
  const upload = async (Token: string, type: string, content: Buffer) => {
    const head = `--edge\r\nContent-Disposition: form-data; name="file"; filename="a"\r\nContent-Type: ${type}\r\n\r\n`
    const body = Buffer.concat([Buffer.from(head), content, Buffer.from('\r\n--edge--\r\n')])
    const headers = { Token, 'Content-Type': 'multipart/form-data; boundary=edge' }
    return JSON.parse((await send('general/fileup', { host, method: 'POST', headers, body })).body.toString())
  }
  const picture = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0xff])
  expect((await upload('', 'image/png', picture)).code).toBe(40006)
  const token = await signIn()
  const fetched = async (type: string, content: Buffer) => {
    const { code, data } = await upload(token, type, content)
    expect([code, data.imgurl]).toEqual([0, data.urlimage])
    const address = new URL(data.urlimage)
    expect(address.host).toBe(host)
    return send(address.pathname.replace('/api/', ''), { host })
  }
  const kept = await fetched('image/png', picture)
  expect([kept.headers['content-type'], kept.body]).toEqual(['image/png', picture])
  expect(kept.headers).not.toHaveProperty('content-disposition')
  for (const type of ['text/html', 'image/svg+xml', 'application/pdf', 'image/png,text/html'])
    expect((await fetched(type, Buffer.from('<script></script>'))).headers, type).toMatchObject({
      'content-disposition': 'attachment',
      'x-content-type-options': 'nosniff',
    })
})

test('the storage takes what the backend has signed, and nothing else', async () => {
  const { host, ask, signIn } = openLine()
  await signIn()
  const { dir, policy, signature } = (await ask('generalOssPolicy', { fileName: 'a.mp4' })).data
  const store = async (fields: object) => {
    const parts = [...Object.entries(fields), ['file"; filename="a.mp4', 'film']].map(
      ([name, value]) => `--edge\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${value}\r\n`,
    )
    const headers = { 'Content-Type': 'multipart/form-data; boundary=edge' }
    return (await send('storage', { host, method: 'POST', headers, body: `${parts.join('')}--edge--\r\n` })).status
  }
  const forged = Buffer.from(policy, 'base64').toString().replace('104857600', '999999999999')
  expect(await store({ key: dir, policy: Buffer.from(forged).toString('base64'), signature })).toBe(403)
  expect(await store({ key: 'uploads/another.mp4', policy, signature })).toBe(403)
  expect(await store({ key: dir, policy, signature })).toBe(204)
  expect(String((await send(`storage/${dir}`, { host })).body)).toBe('film')
})

test('the app on a phone may ask from its own address', async () => {
  const { host } = openLine()
  const headers = { 'Access-Control-Request-Headers': 'authorization,token' }
  const { status, headers: allowed } = await send('outm/save', { host, method: 'OPTIONS', headers })
  expect(status).toBe(204)
  expect(allowed).toMatchObject({
    'access-control-allow-origin': '*',
    'access-control-allow-headers': 'authorization,token',
  })
})
