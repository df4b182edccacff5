import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { uploadPicture } from '@/api/uploadPicture'
import PictureGrid from '@/components/PictureGrid.vue'
import { pickPictures, previewPictures } from '@/runtime/device/pictures'

vi.mock('@/api/uploadPicture', () => ({ uploadPicture: vi.fn() }))
vi.mock('@/runtime/device/pictures', () => ({ pickPictures: vi.fn(), previewPictures: vi.fn() }))
URL.createObjectURL = (file) => `blob:${(file as File).name}`
URL.revokeObjectURL = () => {}

const upload = vi.mocked(uploadPicture)
beforeEach(() => {
  upload.mockReset()
})

/** A grid whose page keeps what it hands back. */
function open(pictures: string[] | string, max = 5) {
  const busy: boolean[] = []
  const grid = mount(PictureGrid, {
    props: {
      modelValue: pictures,
      max,
      'onUpdate:uploading': (state: boolean) => void busy.push(state),
      'onUpdate:modelValue': (modelValue: string[] | string) => void grid.setProps({ modelValue }),
    },
  })
  const add = async (...names: string[]) => {
    vi.mocked(pickPictures).mockResolvedValue(names.map((name) => new File([], name)))
    await grid.get('[aria-label^=添加图片]').trigger('click')
    await flushPromises()
  }
  return { grid, add, busy }
}

it('keeps only pictures that were stored, and holds up saving until a failed one was sent again', async () => {
  upload.mockResolvedValueOnce(undefined).mockResolvedValue('/stored/b.jpg')
  const { grid, add, busy } = open(['/stored/a.jpg'])
  await add('lost.jpg', 'b.jpg')
  expect(grid.props('modelValue')).toEqual(['/stored/a.jpg', '/stored/b.jpg'])
  expect(busy).toEqual([true])

  upload.mockResolvedValue('/stored/lost.jpg')
  await grid
    .findAll('button')
    .find((button) => button.text() === '点击重试')!
    .trigger('click')
  await flushPromises()
  expect(grid.props('modelValue')).toEqual(['/stored/a.jpg', '/stored/lost.jpg', '/stored/b.jpg'])
  expect(busy).toEqual([true, false])
})

it('takes no more pictures than it has room for', async () => {
  upload.mockImplementation(async ({ name }) => name)
  const { grid, add } = open(['a'], 2)
  await add('b', 'c')
  expect(grid.props('modelValue')).toEqual(['a', 'b'])
  expect(grid.find('[aria-label^=添加图片]').exists()).toBe(false)
})

it('keeps a text as a text, and shows videos as such', async () => {
  upload.mockImplementation(async ({ name }) => name)
  const { grid, add } = open('/a.jpg,/b.mp4')
  await add('c.jpg')
  expect(grid.props('modelValue')).toBe('/a.jpg,/b.mp4,c.jpg')
  expect(grid.findAll('video')).toHaveLength(1)
  await grid.get('[aria-label=查看图片3]').trigger('click')
  expect(vi.mocked(previewPictures).mock.lastCall).toEqual([['/a.jpg', 'c.jpg'], 1])
})

it('lets the page save when it is closed while a picture is on its way', async () => {
  upload.mockReturnValue(new Promise(() => {}))
  const { grid, add, busy } = open([])
  await add('a')
  grid.unmount()
  expect(busy).toEqual([true, false])
})
