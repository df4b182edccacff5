import { expect, test } from 'vitest'
import { openLine } from './server.ts'

test('a shared bill opens for whoever has its link, and tells no cost', async () => {
  const shop = openLine()
  await shop.signIn()
  const [sale] = (await shop.ask('outmPage', { approval: 1 })).data.records
  const { data: token } = await shop.ask('shareTokenToken', { billType: 'outm', billCode: sale.poutcode })
  const customer = openLine(shop.host)
  const { code, data } = await customer.ask('shareIdentification', { identification: token })
  expect([code, data.poutcode, data.totalsumfalseamount]).toEqual([0, sale.poutcode, sale.totalfalsepriceamount])
  expect(Object.keys({ ...data, ...data.outdList[0] }).filter((field) => /cost/.test(field))).toEqual([])
  expect(await customer.ask('shareIdentification', { identification: sale.poutcode })).toMatchObject({
    code: -13,
    msg: '分享链接已失效',
  })
})

test('a phone number alone lets nobody in: neither by the messenger, nor into a new account, nor back in', async () => {
  const phone = openLine()
  const proof = { openid: 'sample-bound', unionid: 'u', accessToken: 'token-sample-bound' }
  const { data } = await phone.ask('wxLogin', proof)
  const [user] = data.users
  const entry = { cid: user.cid, phone: user.handphone1 }
  expect(await phone.ask('loginofSms', entry)).toMatchObject({ code: -13 })
  expect(await phone.ask('loginofSms', { ...entry, ...proof })).toMatchObject({
    code: 0,
    data: { user: { handphone1: user.handphone1 } },
  })
  const former = { mobile: user.handphone1, openid: 'sample-bound' }
  expect(await phone.ask('refreshToken', { ...former, openid: 'sample-new' })).toMatchObject({ code: 40006 })
  expect(await phone.ask('refreshToken', former)).toMatchObject({ code: 0, data: { token: expect.any(String) } })

  const person = { phone: '13900139000', password: 'driver_8', userName: '陈立' }
  expect(await phone.ask('shopUserInfoRegister', person)).toMatchObject({ code: -13 })
  await phone.ask('smsCode', { phone: person.phone })
  expect(await phone.ask('smsVerification', { phone: person.phone, code: '000000' })).toMatchObject({ code: -13 })
  expect(await phone.ask('shopUserInfoRegister', person)).toMatchObject({ code: -13 })
  await phone.ask('smsVerification', { phone: person.phone, code: '139000' })
  expect(await phone.ask('shopUserInfoRegister', person)).toMatchObject({ code: 0, data: true })
  expect(await phone.ask('shopUserInfoLogin', person)).toMatchObject({ code: 0, data: { userName: '陈立' } })
})
