import type { Fact } from '@/components/Facts.vue'
import type { StockRow } from '@/records/stock'

/** The parameters for the stock of the cloud warehouse. */
export const inCloud = { iscloud: 1, iscloudware: 1 }

const count = (field: 'salesqty' | 'stockqty') => (row: StockRow) => String(Number(row[field]) || '- -')
export const cloudFigures: readonly Fact<StockRow>[] = [
  { label: '云仓价', field: 'prefprice3', kind: 'money' },
  { label: '可售数', field: 'salesqty', shows: count('salesqty') },
  { label: '库存数', field: 'stockqty', shows: count('stockqty') },
]
export const cloudFacts: readonly Fact<StockRow>[] = [
  { label: '型号', field: 'attribute2' },
  { label: '规格', field: 'attribute1' },
  { label: '仓位', field: 'bin' },
  { label: '仓库', field: 'location' },
  { label: '产地', field: 'attribute3' },
]
