import { usePagedList } from '@/lists/usePagedList'
import type { MallGoods, Warehouse } from '@/records/procurement'

interface GoodsFilter {
  /** Code of a category. */
  attribute5?: string
  brand?: string
  series?: string
  cmodel?: string
  searchKey?: string
}

/** The goods of a warehouse. A short page doesn't mean the end of the list (`more`). */
export function useMallGoods() {
  const list = usePagedList<MallGoods>({
    operation: 'shopItemPageItem',
    more: 'news',
    rowKey: ({ id }) => id,
  })
  return {
    list,
    ask({ classify, companyComno, companyId }: Warehouse, filter: GoodsFilter = {}) {
      const given = Object.fromEntries(Object.entries(filter).filter(([, value]) => value))
      return list.ask({ classify, companyComno, companyId, isStock: 1, ...given })
    },
  }
}
