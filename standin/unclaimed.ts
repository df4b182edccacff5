import type { Handlers } from './call.ts'
import { paged } from './rows.ts'

const none = () => paged([], {})

/** What the app asks for though no part keeps such data yet. As soon as one does, its answer counts. */
export const unclaimed: Handlers = {
  prereceiveGetamoun: () => ({ prereceiveamount: 0 }),
  lyBrandBrandImage: () => [],
  shopapItemCollectionListIds: () => [],
  /** Messages may lead to work orders; a parts business has none. */
  worksheetReceiveWorksheetPage: none,
  worksheetWorksheetPage: none,
}
