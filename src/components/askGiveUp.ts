import { dropScans } from '@/runtime/device/hardwareScan'
import { alarm } from '@/runtime/device/sound'
import { askAct } from './askAct'

/**
 * Another code was scanned, but the open form of `name` can't be taken: `why` says the reason. Asks whether to give the form
 * up. If not, the code is dropped with all that was typed after it, which would land in this form.
 */
export async function askGiveUp(code: string, name = '', why = '') {
  alarm()
  const isLeft = await askAct([`${name}还没有录入`, why].filter(Boolean).join('：'), {
    acts: `放弃，录入${code}`,
    stays: '继续录入',
  })
  if (!isLeft) dropScans('', code)
  return isLeft
}
