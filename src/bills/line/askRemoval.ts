import { askAct } from '@/components/askAct'
import type { Line } from '@/records/goods'

/** Asks before a line is removed, and names its goods. */
export const askRemoval = ({ itemcode, itemname }: Partial<Line>) =>
  askAct(['你确定要删除这个商品吗', [itemcode, itemname].filter(Boolean).join(' ')].join('\n'))
