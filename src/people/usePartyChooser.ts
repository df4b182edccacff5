import type { CallName } from '@/api'
import { useRecordList } from '@/lists/useRecordList'
import type { RoutePath } from '@/routes'
import { goBack, openPage, usePage } from '@/runtime/pages'
import type { Party } from './parties'

/** The list from which the customer or the supplier of a bill is picked. */
export function usePartyChooser({ operation, form }: { operation: CallName; form: RoutePath }) {
  const page = usePage()
  const records = useRecordList<Party>({
    operation,
    searchKey: 'customername',
    rowKey: ({ customercode }) => customercode,
  })
  return {
    records,
    choose(selectedList: Party) {
      page.answer('backData', { selectedList })
      goBack()
    },
    /** Who is added or corrected on the way goes straight to the bill. */
    openForm: (code?: string) => openPage(form, { i: 1, code }, { backData: () => records.refresh() }),
  }
}
