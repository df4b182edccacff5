import { $sys } from '@/common/sys'
import { toast } from '@/runtime/feedback'
import { useStore } from '@/store'

/** Colours that the backend can choose for a firm. */
export const themes = [
  ['15, 148, 255', '169, 47, 245'],
  ['255, 119, 0', '255, 226, 48'],
  ['97, 89, 236', '146, 139, 251'],
  ['22, 152, 26', '0, 211, 0'],
  ['3, 63, 178', '3, 182, 245'],
  ['255, 51, 1', '255, 94, 39'],
  ['38, 38, 38', '62, 62, 62'],
  ['255, 255, 255', '255, 255, 255'],
].map(([primaryRGB = '', primaryRGB2 = ''], colorIndexId) => ({ primaryRGB, primaryRGB2, colorIndexId }))

/** Repair shops start with the plate of the car that drives in. */
export async function recognisePlate() {
  if ((await useStore().requestPermissions('CAMERA')) !== 1) return
  if (!$sys('sys:4198')) return toast('你需要配置查看车主详情权限！')
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  if (await useSweepEffect(4)) toast('正在开发，敬请期待')
}
