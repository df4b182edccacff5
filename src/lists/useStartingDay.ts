import { type WatchSource, watch } from 'vue'
import { momentText } from '@/common/dates'

/**
 * A new record on a page that was left open over night is of the day on which somebody begins with it, unless a date was
 * chosen.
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
