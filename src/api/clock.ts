import { dialog } from '@/runtime/feedback'

const mostOff = 5 * 60_000
/** A reply that took longer may have waited for a phone that slept. */
const longest = 10_000
const text = (time: number) => new Date(time).toLocaleString('zh-CN')

let reply: { time: number; at: number } | undefined
/** The backend's time, as far as one of its replies has told it: phones are wrong, and are put right. */
export const backendNow = () => (reply ? reply.time + performance.now() - reply.at : Date.now())

let isTold = false
/** Documents are dated with the phone's time: says once when that isn't the time at which the backend has replied. */
export function checkClock(replied: string | undefined, asked: number) {
  const now = Date.now()
  const backend = Date.parse(replied ?? '')
  if (now - asked > longest || Number.isNaN(backend)) return
  reply = { time: backend, at: performance.now() }
  if (isTold || Math.abs(now - backend) <= mostOff) return
  isTold = true
  const message = `手机时间是 ${text(now)}，实际时间是 ${text(backend)}。\n单据按手机时间记账，请先校准手机时间。`
  dialog({ title: '手机时间不准', message })
}
