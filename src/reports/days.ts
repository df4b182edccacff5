import type { ListDays } from '@/lists/useRecordList'

/** Always by their dates: after midnight the backend's "today" would be another day than the one that is shown. */
export const reportDays: ListDays = {
  asks: ({ startTime, endTime }) => ({ startAppTime: startTime, endAppTime: endTime }),
}
