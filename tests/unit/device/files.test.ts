import { expect, test, vi } from 'vitest'
import { sendFromPhone } from '@/runtime/device/files'

const uploadFile = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/file-transfer', () => ({
  FileTransfer: { addListener: async () => ({ remove() {} }), uploadFile },
}))
vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Filesystem: { writeFile: async () => ({ uri: 'file:///form' }), deleteFile: async () => {} },
}))

/** The form as a file, of the kind that jsdom can read. */
class Packed {
  headers = new Headers()
  blob = async () => new Blob()
}

test('a server that refuses a large file is heard; only without an answer did sending fail', async () => {
  vi.stubGlobal('Response', Packed)
  const sent = () => sendFromPhone({ url: 'https://store.test', form: new FormData(), header: {}, timeout: 1000 })
  const refused = { code: 'OS-PLUG-FLTR-0010', data: { httpStatus: 401, body: '{"code":401}' } }
  uploadFile.mockRejectedValueOnce(Object.assign(new Error('HTTP 401'), refused))
  expect(await sent()).toEqual({ statusCode: 401, text: '{"code":401}' })
  uploadFile.mockRejectedValueOnce(Object.assign(new Error('no connection'), { data: { code: 'OS-PLUG-FLTR-0008' } }))
  await expect(sent()).rejects.toThrow('no connection')
})
