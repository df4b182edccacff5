import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { stamp } from '@/components/watermark'
import type { UploaderName } from '@/offered/uploader/presets'
import WmUpload from '@/offered/uploader/WmUpload.vue'
import { pickPictures } from '@/runtime/device/pictures'
import { upload } from '@/runtime/http'
import { storage } from '@/runtime/storage'

vi.mock('@/runtime/http', async (load) => ({ ...(await load<object>()), upload: vi.fn() }))
vi.mock('@/runtime/device/pictures', () => ({ pickPictures: vi.fn(), previewPictures: vi.fn() }))
vi.mock('@/components/watermark', () => ({
  stamp: vi.fn(async (file: File) => file),
  shrink: async (file: File) => file,
}))
URL.createObjectURL = (file) => `blob:${(file as File).name}`

const sent: string[] = []
const broken = new Set<string>()
beforeEach(() => {
  sent.length = 0
  broken.clear()
  vi.mocked(stamp).mockClear()
  vi.mocked(upload).mockImplementation((({ file }: { file: File }) => {
    sent.push(file.name)
    const data = broken.has(file.name) ? { code: 1 } : { code: 0, data: { urlimage: `/stored/${file.name}` } }
    return Promise.resolve({ statusCode: 200, header: {}, data, errMsg: '' })
  }) as never)
})

async function open(props: object, ...names: string[]) {
  const box = mount(WmUpload, { props: { action: '/general/fileup', ...props } })
  const add = async (...names: string[]) => {
    vi.mocked(pickPictures).mockResolvedValue(names.map((name) => new File(['12345'], name)))
    await box.get('.add').trigger('click')
    await flushPromises()
  }
  if (names.length) await add(...names)
  const states = () => (box.vm.lists as { url: string; progress: number }[]).map(({ url, progress }) => [url, progress])
  return { box, add, states }
}

it('sends one picture after the other, and a failed one again at its place', async () => {
  broken.add('b.jpg')
  const { box, states } = await open({ typeHd: false, fileList: [{ url: '/old.jpg' }] }, 'a.jpg', 'b.jpg', 'c.JPG')
  const stored = (progress: number) => [
    ['/old.jpg', 100],
    ['blob:a.jpg', 100],
    ['blob:b.jpg', progress],
    ['blob:c.JPG', 100],
  ]
  expect(states()).toEqual(stored(0))
  expect(box.emitted('on-uploaded')).toHaveLength(1)
  broken.clear()
  await box.get('.retry').trigger('click')
  await flushPromises()
  expect(states()).toEqual(stored(100))
  expect(sent).toEqual(['a.jpg', 'b.jpg', 'c.JPG', 'b.jpg'])
  expect(box.emitted('on-uploaded')).toHaveLength(2)
})

it('refuses what is too large, too much or no picture, and tells the page', async () => {
  const { box, add, states } = await open(
    { typeHd: false, maxCount: '2', autoUpload: false },
    'a.heic',
    'a.jpg',
    'b.jpg',
    'c.jpg',
  )
  expect(states().map(([url]) => url)).toEqual(['blob:a.jpg', 'blob:b.jpg'])
  expect(box.emitted('on-exceed')).toHaveLength(1)
  expect(box.find('.add').exists()).toBe(false)
  expect(sent).toEqual([])
  box.vm.clear()
  await box.setProps({ maxSize: 4 })
  await add('d.jpg')
  expect(box.emitted('on-oversize')).toHaveLength(1)
  expect(states()).toEqual([])
})

it.each<[UploaderName, object | undefined, object, string[] | undefined]>([
  ['wm-upload', { isWatermark: 1 }, { typeHd: false }, undefined],
  ['wm-upload', { isWatermark: 1 }, { registerno: '浙A1' }, ['车  牌  号：浙A1', '施  工  人：陈立']],
  ['wm-upload', { isWatermark: '2' }, {}, undefined],
  ['wm-upload1', undefined, {}, ['车牌号：未知', '施工人：陈立']],
  ['wm-upload4', undefined, {}, ['时        间：2022-08-28 16:32']],
  ['wm-upload7', { isWatermark: '3' }, {}, undefined],
  ['wm-upload7', undefined, {}, ['施  工  人：陈立']],
])('%s with the settings %o and %o writes %j', async (preset, settings, props, lines) => {
  storage.setAll({ UserInfo: { username: '陈立' }, systemList: settings as never })
  await open({ preset, ...props }, 'a.jpg')
  expect(sent).toEqual(['a.jpg'])
  if (lines) expect(vi.mocked(stamp).mock.lastCall?.[1]).toEqual(expect.arrayContaining(lines))
  else expect(stamp).not.toHaveBeenCalled()
})
