import { describe, expect, test } from 'vitest'
import type { CallName } from '@/api'
import { connect } from './backend'

const ok = { code: 0, msg: '', data: [] }

describe('what travels with a call', () => {
  const shop = { comno: '001', shopCode: '001' }
  test.each<[string, CallName, object, string, unknown]>([
    ['shop and company', 'outmSave', { id: 1 }, 'outm/save', { id: 1, ...shop, cid: 9 }],
    ["the caller's empty shop stays empty", 'outmSave', { comno: '' }, 'outm/save', { ...shop, comno: '', cid: 9 }],
    ['a missing shop does not', 'outmSave', { comno: undefined }, 'outm/save', { ...shop, cid: 9 }],
    ["the caller's company never counts", 'outmSave', { cid: 5 }, 'outm/save', { ...shop, cid: 9 }],
    ['no shop, and a folder of its own', 'perfCollectTotal', {}, 'top/perfCollect/total', { cid: 9 }],
    ['neither', 'shopapiuserOrderCartSave', { cid: 5 }, 'shopapi/orderCart/save', { cid: 5 }],
    ['no login needed: no company', 'refreshToken', {}, 'client/appletLogin/refreshtoken', shop],
    ['a mark for registrations', 'shopUserInfoRegister', {}, 'shopapi/userInfo/register', { noQP: true }],
    ['a list travels as it is', 'shopapiuseruserAddressDelete', [3, ' 4 '], 'shopapi/userAddress/delete', [3, ' 4 ']],
    [
      'texts without the blanks around them, but for lists',
      'shopapiuserOrderCartSave',
      { name: ' 刹车片 ', at: { bin: ' A1 ', on: null }, tags: [' x '] },
      'shopapi/orderCart/save',
      { name: '刹车片', at: { bin: 'A1', on: null }, tags: [' x '] },
    ],
  ])('%s', async (_name, operation, params, path, body) => {
    const { $u, sent } = await connect(() => ok)
    await $u.api(operation, params)
    await $u.api(operation, params)
    expect(sent[1]).toEqual(sent[0])
    expect(sent[0]).toMatchObject({ method: 'POST', header: { token: 'old' } })
    expect([sent[0]?.path, sent[0]?.body]).toEqual([`/api/${path}`, body])
  })

  test('a read puts it into the address', async () => {
    const { $u, sent } = await connect(() => ok)
    const reply = await $u.api('outmPage', { wbcode: ' 刹车 ', size: 20 })
    const query = { wbcode: '刹车', size: '20', comno: '001', shopCode: '001', cid: '9' }
    expect(sent[0]).toMatchObject({ method: 'GET', path: '/api/outm/page', query })
    expect(reply.path).toBe('outm/page')
  })

  test('some records have their number in the address, and nothing else', async () => {
    const { $u, sent } = await connect(() => ok)
    await Promise.all([7, 8].map((id) => $u.api('shopapiItemId', { id, size: 20 })))
    expect(sent).toMatchObject([
      { path: '/api/shopapi/item/7', query: {} },
      { path: '/api/shopapi/item/8', query: {} },
    ])
  })

  test.each<[string, CallName, object, string]>([
    ['by its operation', 'customermDelete', { id: 3 }, 'id=3&comno=001&shopCode=001&isJson=true&cid=9'],
    ['by its caller', 'outmSave', { isJson: true }, 'isJson=true&comno=001&shopCode=001&cid=9'],
    [
      'with a 0 and an empty text',
      'companyShop',
      { a: 0, b: '', c: null, d: undefined },
      'a=0&b=&comno=001&shopCode=001&isJson=true&cid=9',
    ],
    ['always for passwords', 'userChangePassword', { password: '1' }, 'password=1&comno=001&shopCode=001&cid=9'],
  ])('a form is asked for %s', async (_name, operation, params, body) => {
    const { $u, sent } = await connect(() => ok)
    await $u.api(operation, params)
    expect(sent[0]?.header['Content-Type']).toContain('form-urlencoded')
    expect(sent[0]?.body).toBe(body)
  })
})

const gateway = {
  urlpath: 'https://catalogue.example',
  token: 'g1',
  channel: 'app',
  currentTime: '1767576600',
  comno: '001',
  cid: '9',
  baseUrl: 'https://base.example',
}
const { baseUrl, ...gatewayHeader } = gateway

describe('the catalogue gateway', () => {
  test('answers catalogue operations once the app is connected to it', async () => {
    const { $u, session, sent } = await connect(() => ok)
    await $u.api('carvinGetVehicleConfig')
    session.EpcItem = gateway
    await $u.api('carvinGetVehicleConfig')
    await $u.api('outmPage')
    expect(sent.map(({ path, header }) => [path, header.token])).toEqual([
      ['/api/carvin/getVehicleConfig', 'old'],
      ['https://catalogue.example/carvin/getVehicleConfig', 'g1'],
      ['/api/outm/page', 'old'],
    ])
    expect(sent[1]?.header).toMatchObject({ ...gatewayHeader, userid: '7' })
  })

  test('has logins of its own: a new one replaces the old, and the user stays signed in', async () => {
    const renewed = { ...gateway, token: 'g2' }
    let isThere = true
    const { $u, $api, apiGo, session, sent, said, stack } = await connect(({ path, header }) => {
      if (path.endsWith('epc/sign')) return isThere ? { code: 0, data: renewed } : { code: -1, msg: '目录已停用' }
      return header.token === 'g2' && isThere ? { code: 0, data: { vin: 'LSV' } } : { code: 40006, msg: '登录已过期' }
    })
    const calls = [
      () => $u.run('carvinGetVehicleConfig'),
      async () => (await $api({ url: 'epc/query' })).data,
      () => apiGo.httpBot('ferrow', { method: 'epc/vinQuery', args: {} }),
    ]
    for (const call of calls) {
      session.EpcItem = gateway
      expect(await call()).toMatchObject({ data: { vin: 'LSV' } })
      expect(session.EpcItem).toEqual(renewed)
    }
    session.EpcItem = gateway
    sent.splice(0)
    await Promise.all(calls.map((call) => call()))
    expect(sent.filter(({ path }) => path.endsWith('epc/sign'))).toHaveLength(1)

    isThere = false
    expect(await $u.run('carvinGetVehicleConfig')).toBeUndefined()
    expect([session.Token, session.expired, stack.length, said]).toEqual(['old', null, 1, ['操作失败，请重试']])
  })

  test.each([
    [0, 1],
    ['0', 1],
    ['1', 1],
    [500, 500],
    [undefined, undefined],
  ])('answers by path, with code %s read as %s', async (code, read) => {
    const { $api, session, sent, masks } = await connect(() => [404, { code, data: {} }])
    session.EpcItem = gateway
    const response = await $api({ url: 'mdqt/llq/vins/cars/vin', method: 'GET', data: { vin: 'LSV' } })
    expect([response.statusCode, response.data.code]).toEqual([404, read])
    const path = 'https://catalogue.example/mdqt/llq/vins/cars/vin'
    expect(sent[0]).toMatchObject({ path, query: { vin: 'LSV' }, header: gatewayHeader })
    expect(masks.size).toBe(0)
  })

  test('says so when it cannot be reached', async () => {
    const { $api, session, said, masks, sent } = await connect(() => new Error('lift'))
    await expect($api({ url: 'epc/query' })).rejects.toBeTruthy()
    expect(sent.map(({ path }) => path)).toEqual(['/api/epc/sign'])
    session.EpcItem = gateway
    await expect($api({ url: 'epc/query' })).rejects.toBeTruthy()
    expect(said).toEqual(['网络连接超时！', '网络连接超时！'])
    expect(masks.size).toBe(0)
  })
})

describe('the parts search', () => {
  test.each<[string, string, string, 1 | 2 | 9, string, object]>([
    ['its own account', 'ferrow', 'loginPhone', 1, '/api/search/employee/loginPhone', { token: 'parts' }],
    ['the vehicle library', 'ferrow', 'search/employee/get?url=a', 9, '/api/search/employee/get', { token: 'parts' }],
    ['another path', 'ferrow', 'get', 2, '/api/get', { token: 'parts' }],
    ['the test edition', 'test', 'get', 2, '/api/get', { token: 'backend' }],
    ['the gateway', 'test', 'lyBrand/getLevelIdByVin', 2, gateway.urlpath, { token: 'g1', userid: '7', baseUrl }],
  ])('%s', async (_name, edition, method, kind, address, header) => {
    const { apiGo, session, storage, sent } = await connect(() => ({ code: '0', data: [] }))
    session.EpcItem = gateway
    storage.set('pjTokenId', 'parts')
    storage.set('userToken', 'backend')
    expect(await apiGo.httpBot(edition, { method, args: { cid: 1000 } }, 'post', kind)).toEqual({ code: '0', data: [] })
    expect(sent[0]).toMatchObject({ method: 'POST', header, body: { cid: 1000 } })
    expect(sent[0]?.path).toContain(address)
  })

  test.each([
    ['a refusal', { code: 500, data: [] }, null, 0],
    ['no data', { code: 0, data: null }, null, 0],
    ['an empty reply', '', false, 0],
    ['no reply', new Error('lift'), false, 1],
  ])('%s is told, and the caller goes on', async (_name, answer, outcome, messages) => {
    const { apiGo, said } = await connect(() => answer)
    expect(await apiGo.httpBot('ferrow', { method: 'loginPhone', args: {} }, 'post')).toBe(outcome)
    expect(said).toHaveLength(messages)
  })
})
