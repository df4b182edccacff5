import { $sys } from '@/common/sys'
import { toast } from '@/runtime/feedback'
import { useStore } from '@/store'

/** Reads a number plate with the camera. The middle tab does that for repair shops. */
export async function recognisePlate() {
  if ((await useStore().requestPermissions('CAMERA')) !== 1) return
  if (!$sys('sys:4198')) return toast('你需要配置查看车主详情权限！')
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  const read = (): Promise<string> => useSweepEffect(4, read)
  if (await read()) toast('正在开发，敬请期待')
}
