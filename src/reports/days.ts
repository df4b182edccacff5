import type { ListDays } from '@/lists/useRecordList'

/** The days of a report, always as dates: after midnight, the backend's "today" is not the day on the screen. */
export const reportDays: ListDays = {
  asks: ({ startTime, endTime }) => ({ startAppTime: startTime, endAppTime: endTime }),
}
