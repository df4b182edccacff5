import { expect, test } from 'vitest'
import { connect } from './backend'

const video = new File(['x'], 'a.mp4', { type: 'video/mp4' })
const signed = { host: 'https://store.test', dir: 'v/1.mp4', policy: 'P', accessid: 'A', signature: 'S' }

test('a video goes straight to the storage with what the backend signed, and without the login', async () => {
  const { uploadPicture, sent } = await connect(({ path }) =>
    path.endsWith('ossPolicy') ? { code: 0, data: signed } : [200, ''],
  )
  expect(await uploadPicture(video)).toBe('https://store.test/v/1.mp4')
  expect(sent.at(-1)).toMatchObject({
    path: 'https://store.test',
    header: {},
    body: { key: 'v/1.mp4', policy: 'P', OSSAccessKeyId: 'A', success_action_status: '200', signature: 'S' },
  })
  expect(sent.at(-1)?.header).toEqual({})
})

test('a video that the storage refuses is not stored, and one without a storage goes to the backend', async () => {
  const refused = await connect(({ path }) => (path.endsWith('ossPolicy') ? { code: 0, data: signed } : [403, '']))
  expect(await refused.uploadPicture(video)).toBeUndefined()
  const plain = await connect(({ path }) =>
    path.endsWith('ossPolicy') ? [404, ''] : { code: 0, data: { urlimage: '/a.mp4' } },
  )
  expect(await plain.uploadPicture(video)).toBe('/a.mp4')
  expect(plain.said).toEqual([])
})
