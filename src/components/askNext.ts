import { dropScans } from '@/runtime/device/hardwareScan'
import { alarm } from '@/runtime/device/sound'
import { askAct } from './askAct'

/**
 * A code was scanned above the form of `name`, which can't be taken: `why`. What is typed next is meant for the code, and
 * would land in the form. True when the user leaves the form. Otherwise the code is dropped.
 */
export async function askNext(code: string, name = '', why = '') {
  alarm()
  const isLeft = await askAct([`${name}还没有录入`, why].filter(Boolean).join('：'), {
    acts: `放弃，录入${code}`,
    stays: '继续录入',
  })
  if (!isLeft) dropScans('', code)
  return isLeft
}
