const two = (value: number) => String(value).padStart(2, '0')

export const dayOf = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
const momentOf = (date: Date) =>
  `${dayOf(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
export const now = () => momentOf(new Date())
export const today = () => dayOf(new Date())
/** A moment of the working day, so many days ago. Of today there is only what has passed. */
export function daysAgo(days: number, minutes = 0) {
  const now = new Date()
  const date = new Date(now)
  date.setDate(date.getDate() - days)
  date.setHours(9, minutes % 480, 0, 0)
  if (days || date < now) return momentOf(date)
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  return momentOf(new Date(midnight + ((now.getTime() - midnight) * (minutes % 480)) / 480))
}
/** Days also come as 2024-3-5. */
export const fullDay = (day: string) => day.replace(/\b\d\b/g, '0$&')

/** The first and the last day of today, this week or this month. Weeks begin on Monday. */
export function runningDays(period: 'day' | 'week' | 'month') {
  const now = new Date()
  const [month, day] = [now.getMonth(), now.getDate()]
  const at = (month: number, day: number) => dayOf(new Date(now.getFullYear(), month, day))
  if (period === 'month') return [at(month, 1), at(month + 1, 0)]
  if (period === 'day') return [at(month, day), at(month, day)]
  const monday = day - ((now.getDay() + 6) % 7)
  return [at(month, monday), at(month, monday + 6)]
}
