import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { installComponents } from '@/components/install'
import RecordAudio from '@/relations/RecordAudio.vue'
import { record } from '@/runtime/device/recorder'
import { dialog, toast } from '@/runtime/feedback'
import { Page, pageKey } from '@/runtime/pages'

vi.mock('@/runtime/device/recorder', () => ({ record: vi.fn() }))
vi.mock('@/runtime/feedback', async (load) => ({
  ...(await load<object>()),
  dialog: vi.fn(),
  toast: vi.fn(),
}))
/** Taps are a second apart. */
let now = 1e9
vi.spyOn(performance, 'now').mockImplementation(() => {
  now += 1000
  return now
})
afterEach(() => vi.clearAllMocks())
URL.createObjectURL = () => 'blob:note'
URL.revokeObjectURL = () => {}

const open = (props = {}) => {
  const page = new Page('pages/capacity/enquiry/details/record-audio', {})
  return mount(RecordAudio, { props, global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
}
const tap = async (box: ReturnType<typeof mount>, button: string) => {
  await box.get(button).trigger('click')
  await flushPromises()
}

it('hands out what was recorded, and takes it away only when asked to', async () => {
  vi.mocked(record).mockResolvedValue({ stop: async () => new Blob() })
  const box = open()
  await tap(box, '.toggle')
  expect(box.get('.toggle').text()).toBe('正在录音...点击停止')
  await tap(box, '.toggle')
  expect(box.emitted('change')).toEqual([['blob:note']])
  await tap(box, '[aria-label=删除录音]')
  expect(toast).toHaveBeenCalledWith('取消删除')
  vi.mocked(dialog).mockResolvedValueOnce('cancel')
  await box.setProps({ value: 'blob:note' })
  await tap(box, '[aria-label=删除录音]')
  expect(box.emitted('change')).toEqual([['blob:note'], ['']])
})

it('says why nothing is recorded', async () => {
  const box = open()
  vi.mocked(record).mockRejectedValueOnce(Object.assign(new Error(), { name: 'NotAllowedError' }))
  await tap(box, '.toggle')
  expect(toast).toHaveBeenCalledWith('没有录音权限')
  vi.mocked(record).mockRejectedValueOnce(new Error())
  await tap(box, '.toggle')
  expect(dialog).toHaveBeenCalledWith(expect.objectContaining({ title: '录音异常', message: '没有错误提示' }))
})

it('only plays what is only read', () => {
  const box = open({ isOnlyRead: true })
  expect(box.find('.toggle').exists()).toBe(false)
  expect(box.text()).toBe('暂无语音')
})
