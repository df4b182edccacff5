import { afterEach, expect, test, vi } from 'vitest'
import { hasRatingSite, shareRating } from '@/relations/shareRating'
import { config } from '@/settings'
import { useStore } from '@/store'

afterEach(() => {
  config.share.ratings = ''
  Reflect.deleteProperty(navigator, 'share')
})

test('a customer rates a visit on a site of its own, which is told of whose shop and which visit it is', async () => {
  expect(hasRatingSite()).toBe(false)
  config.share.ratings = 'https://rate.example'
  expect(hasRatingSite()).toBe(true)
  const share = vi.fn(async (_link: ShareData) => {})
  Object.assign(navigator, { share })
  useStore().setUserInfo({ cid: 9001, comno: '001', comnoName: '城东店' } as never)
  await shareRating({ id: 7, functionCode: 'C0106', code: 'A&B#1', registerNo: '粤A12345', comno: '002' })
  const { url = '', title, text } = share.mock.calls[0]![0]
  const [address, content = ''] = url.split('?content=')
  expect(address).toBe('https://rate.example/#/pages/H5/pingjia')
  expect(JSON.parse(decodeURIComponent(content))).toEqual({
    ...{ cid: 9001, comno: '001', id: 7, functionCode: 'C0106', code: 'A&B#1' },
  })
  expect([title, text]).toEqual(['城东店——回访评价单', '您的粤A12345回访评价单已生成点击查看详情'])
})
