import { type CloudAnswer, readInCloud, readWithCamera, type Subject } from '@/runtime/device/ocr'
import { openAppSettings } from '@/runtime/device/phone'
import { typeIn } from '@/runtime/device/typeIn'
import { confirm, toast } from '@/runtime/feedback'
import { config } from '@/settings'

/**
 * Reads a vehicle number (1 and 3) or a number plate (2 and 4) with the camera; 3 and 4 ask a cloud service. If the
 * phone can't read it, the user types it. Empty when nothing was read. `again` is called once a missing permission is
 * granted.
 */
export async function useSweepEffect(kind: string | number = 2, again?: () => Promise<string>): Promise<string> {
  const number = Number(kind)
  if (![1, 2, 3, 4].includes(number)) return ''
  const subject = number % 2 === 1 ? 'vin' : 'plate'
  const text = number < 3 ? await readWithCamera(subject) : await askCloud(subject, again)
  return text ?? (await typeIn(questions[subject])).toUpperCase()
}

const questions = {
  vin: { title: '车架号', placeholder: '请输入车架号' },
  plate: { title: '车牌号', placeholder: '请输入车牌号' },
}

async function askCloud(subject: Subject, again?: () => Promise<string>) {
  const { secretId, secretKey } = config
  const answer = await readInCloud(subject, { secretId, secretKey })
  if (!answer) return undefined
  if (Number(answer.code) === 1) {
    if (!answer.text && subject === 'vin') toast('Vin号不正确！')
    return answer.text
  }
  return (await explain(answer, subject)) && again ? again() : ''
}

const noQuota = [
  'FailedOperation.ArrearsError',
  'FailedOperation.CountLimitError',
  'ResourcesSoldOut.ChargeStatusException',
]

/** The service's message when the user has closed the camera. */
const wasClosed = '用户主动停止文字识别'

/** Tells the user why nothing was read. True when he now agrees to a permission that he had refused. */
async function explain({ code, never, msg }: CloudAnswer, subject: Subject) {
  if (Number(code) !== -2) {
    if (msg === wasClosed) return false
    if (noQuota.includes(String(code))) toast('识别次数不足，请联系管理员')
    else if (subject === 'plate') toast('识别失败，换个姿势！')
    else toast(code === 'FailedOperation.OcrFailed' ? '识别失败！' : msg)
    return false
  }
  const message = `您拒绝了一些权限，可能导致该服务无法正常使用，请${never ? '前往设置' : '授予'}！`
  const accepted = await confirm({ title: '权限受限', message, confirmText: never ? '前往设置' : '确认' })
  if (accepted && never) openAppSettings()
  return accepted && !never
}
