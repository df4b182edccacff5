import { $u } from '@/api'
import { is } from '@/common/text'
import { choice, currentShop, type FilterRow, ownShopTicks, type RowSource } from '@/components/filter/rows'
import { onlySalesman } from './scope'

interface Column {
  columnName: string
  showName: string
  showIs: number | string
}

/** The filter rows of columns that are chosen instead of typed. */
const kinds: Record<string, () => Partial<FilterRow>> = {
  comno: () => ({ ...currentShop(), picker: ownShopTicks }),
  approval: () =>
    choice(
      [
        ['已审核', 1],
        ['已结算', 2],
        ['全部', ''],
      ],
      2,
    ),
  balanceamount: () =>
    choice(
      [
        ['是', '1'],
        ['否', '2'],
        ['全部', ''],
      ],
      2,
    ),
  salesmanname: () => {
    const name = onlySalesman()
    return name === undefined ? {} : { fieldValue: name, disabled: true }
  },
}

/** The filter rows of a report on sales or purchases. The days are chosen in the report itself. */
export const reportConditions: RowSource = async (conditionCode) => {
  const reply = await $u.run<Column[]>('querydFindQueryList', { conditionCode })
  const isShown = ({ columnName, showIs }: Column) =>
    columnName === 'balanceamount' || (is(showIs, 1) && columnName !== 'docdate')
  return (
    reply &&
    (reply.data ?? []).filter(isShown).map(({ columnName, showName }) => ({
      field: columnName,
      name: showName ?? '',
      fieldValue: '',
      ...kinds[columnName]?.(),
    }))
  )
}
