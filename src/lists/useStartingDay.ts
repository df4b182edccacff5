import { type WatchSource, watch } from 'vue'
import { momentText } from '@/common/dates'

/**
 * For a new record on a page that was left open over night: sets its date to today when the user begins to fill it in,
 * unless he has chosen another date.
 */
export function useStartingDay<R extends { docdate?: string }>(
  record: () => R,
  begun: WatchSource[],
  change: (fields: { docdate: string }) => void,
) {
  const opened = record().docdate
  watch(
    begun,
    () => {
      const docdate = momentText(new Date())
      if (opened && record().docdate === opened && opened.slice(0, 10) !== docdate.slice(0, 10)) change({ docdate })
    },
    { once: true },
  )
}
