import { type Asks, inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { num } from '@/common/figures'
import { choose, chooseBin } from '@/components/choose'
import type { FormRow } from '@/components/form/rows'
import { isIn, type Step } from '@/lists/steps'
import type { Bin, Warehouse } from '@/records/stock'
import type { InboundTask, ShippingDifference } from '@/records/warehouse'
import { toast } from '@/runtime/feedback'
import { nameLacking } from './lines'

const remarks = { label: '备注', field: 'remarks', hint: '选填' } as const
const note = { ...remarks, kind: 'note' } as const

/** The form rows for the bin of goods that were found again. */
const place: readonly FormRow<InboundTask>[] = [
  {
    label: '仓库',
    field: 'location',
    needed: true,
    async pick(task) {
      const chosen = await choose<Warehouse>({
        title: '选择仓库',
        current: task.location,
        keeps: `warehouses 2 ${task.comno}`,
        from: (_keyword, options) => everyRow('locationList2', { status: 0, ...inShop(task.comno) }, options),
        text: ({ location }) => location,
      })
      if (!chosen) return undefined
      const { location, locationcode } = chosen
      // Another warehouse has other bins.
      const isOther = locationcode !== task.locationcode
      return { location, locationcode, ...(isOther && { bin: '', deliverysort: '', locationcounty: '' }) }
    },
  },
  {
    label: '仓位',
    field: 'bin',
    needed: '请选择仓位！',
    async pick({ locationcode, bin }) {
      if (!locationcode) return void toast('请先选择仓库')
      const from = () => everyRow('binPage1', { locationcode })
      const chosen = await chooseBin<Bin>('选择仓位', from, { current: bin })
      return chosen && { bin: chosen.bin, deliverysort: chosen.deliverysort, locationcounty: chosen.locationcounty }
    },
  },
  remarks,
]
/** The dialog of 确认差异. It lists the goods that are put into stock, which its name doesn't tell. */
async function foundGoods(task: InboundTask) {
  const lines = await everyRow('enterdLackPage', { entermcode: task.entermcode })
  const goods = lines && nameLacking(lines, ({ receivelackqty }) => num(receivelackqty), '×').join('、')
  const rows: readonly FormRow<InboundTask>[] = [
    { label: '入库单号', field: 'entermcode', fixed: true },
    { label: '找到入库', field: 'totalqty', fixed: true, shows: () => goods ?? '' },
    ...place,
  ]
  return lines && { title: '确认差异', rows, record: { ...task, bin: '', remarks: '' } }
}

const isOpen = isIn<InboundTask>('status', 4)
export const receiptSteps: readonly Step<InboundTask>[] = [
  {
    name: '再次收货',
    fits: isOpen,
    changes: 'enterm',
    fills: async (task) => ({
      title: '再次收货',
      rows: [{ label: '入库单号', field: 'entermcode', fixed: true }, note],
      record: { ...task, remarks: '' },
    }),
    operation: 'entermCheckAgain',
    sends: ({ entermcode, remarks }): Asks<'entermCheckAgain'> => ({ entermcode, remarks }),
  },
  {
    name: '确认差异',
    fits: isOpen,
    changes: 'enterm',
    fills: foundGoods,
    operation: 'entermConfirmLack',
    sends({ locationcounty, ...task }): Asks<'entermConfirmLack'> {
      const { entermcode, bin, deliverysort = '', location, locationcode, remarks } = task
      return {
        ...{ entermcode, bin, deliverysort, location, locationcode, remarks },
        locationcounty: locationcounty || location,
      }
    },
  },
]

/** `becomes` is the label of the missing goods. It says what happens to them. */
const shipmentStep = (
  name: string,
  becomes: string,
  operation: 'differencemCheckAgainDiff' | 'differencemConfirmLackDiff',
): Step<ShippingDifference> => ({
  name,
  fits: isIn('status', 0),
  changes: 'differencem',
  async fills(difference) {
    const { differencemcode } = difference
    const lines = await everyRow('differencemDifferencedList', { differencemcode })
    const goods = lines && nameLacking(lines, ({ mateqty }) => num(mateqty), '×').join('、')
    const rows: readonly FormRow<ShippingDifference>[] = [
      { label: '出库单号', field: 'differencemcode', fixed: true },
      { label: becomes, field: 'totalmissingqty', fixed: true, shows: () => goods ?? '' },
      note,
    ]
    return lines && { title: name, rows, record: { ...difference, remarks: '' } }
  },
  operation,
  sends: ({ differencemcode, remarks }): Asks<typeof operation> => ({ differencemcode, remarks }),
})
export const shipmentSteps = [
  shipmentStep('再次发货', '补发商品', 'differencemCheckAgainDiff'),
  shipmentStep('确认差异', '不再发货', 'differencemConfirmLackDiff'),
]
