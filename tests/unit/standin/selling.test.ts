import { expect, test } from 'vitest'
import { openLine } from './server.ts'

/** Goods as the form sends them, with what nobody may claim. */
const part = {
  ...{ itemName: '减震器', classifyCode: '0201', itemPlace: '国产', itemCondition: '全新', quality: '拆车' },
  ...{ price: '168.5', photo: '/files/1', carModel: 'A4', carBrand: '奥迪', status: 1, cid: '9001', userId: 'Y001' },
}

test('whoever puts goods up owns them, and the marketplace looks at them first', async () => {
  const { ask, signIn } = openLine()
  await signIn('person')
  const { data: made } = await ask('shopapiitemSave', part)
  expect(made).toMatchObject({ cid: '-1', status: 0, itemCarDTOList: [{ model: 'A4' }] })
  expect((await ask('shopapiitemPutaway', { id: made.id })).code).toBe(0)
  expect((await ask('shopapiitemUpdate', { ...made, price: 1 })).code).not.toBe(0)
  const own = async (status: number) =>
    (await ask('shopapiitemGetItemPage', { status, value: '减震器' })).data.records.map(({ id }: { id: number }) => id)
  expect(await own(3)).toContain(made.id)

  await signIn('admin')
  for (const operation of ['shopapiitemUpdate', 'shopapiitemPutaway', 'shopapiitemDown'] as const)
    expect((await ask(operation, { id: made.id })).code, operation).not.toBe(0)
  expect(await own(3)).not.toContain(made.id)
})
