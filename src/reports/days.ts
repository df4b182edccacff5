import type { ListDays } from '@/lists/useRecordList'

/** The backend knows today, this week and this month by a number, and other days by their dates. */
export const reportDays: ListDays = {
  asks: ({ current, startTime, endTime }) =>
    current === 4 ? { startAppTime: startTime, endAppTime: endTime } : { type: current + 1 },
}
