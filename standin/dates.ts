const two = (value: number) => String(value).padStart(2, '0')

export const dayOf = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
export const momentOf = (date: Date) =>
  `${dayOf(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
export const now = () => momentOf(new Date())
export const today = () => dayOf(new Date())
/** A moment of the working day, so many days ago. */
export function daysAgo(days: number, minutes = 0) {
  const date = new Date()
  date.setDate(date.getDate() - days)
  date.setHours(9, minutes % 480, 0, 0)
  return momentOf(date)
}
/** Days also come as 2024-3-5. */
export const fullDay = (day: string) => day.replace(/\b\d\b/g, '0$&')
