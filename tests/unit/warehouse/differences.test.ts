import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import * as sheets from '@/components/choose'
import type { InboundTask } from '@/records/warehouse'
import { receiptSteps, shipmentSteps } from '@/warehouse/differences'

test('a missing piece that has turned up in another warehouse is put down there, and not in a bin of the first', async () => {
  const line = { id: 1, itemname: '节温器', receivelackqty: 1 }
  vi.spyOn($u, 'run').mockResolvedValue({ code: 0, msg: '', data: { records: [line], total: 1 } })
  const task = { entermcode: 'RT1', status: 4, location: '城西仓', locationcode: 'W1', bin: 'A-01' }
  const confirm = receiptSteps.find(({ name }) => name === '确认差异')!
  const filling = (await confirm.fills!(task))!
  expect(filling.rows.map(({ shows }) => shows?.(task))).toContain('节温器 ×1')
  let record: InboundTask = filling.record
  async function choose(label: string, chosen: object) {
    vi.spyOn(sheets, label === '仓位' ? 'chooseBin' : 'choose').mockResolvedValueOnce(chosen)
    const row = filling.rows.find((one) => one.label === label)
    record = { ...record, ...(await row?.pick?.(record)) }
  }
  const place = () => confirm.sends!(record)

  await choose('仓位', { bin: 'A-02', deliverysort: 7, locationcounty: 'A区' })
  await choose('仓库', { location: '城西仓', locationcode: 'W1' })
  expect(place()).toMatchObject({ locationcode: 'W1', bin: 'A-02', deliverysort: 7, locationcounty: 'A区' })
  await choose('仓库', { location: '油品仓', locationcode: 'W2' })
  expect(place()).toMatchObject({ location: '油品仓', locationcode: 'W2', bin: '', deliverysort: '' })
  await choose('仓位', { bin: 'Y-01' })
  expect(place()).toMatchObject({ locationcode: 'W2', bin: 'Y-01', locationcounty: '油品仓' })
})

test('whoever agrees that goods are missing reads which of them their customer will not get', async () => {
  const line = { id: 1, itemname: '节温器', mateqty: 2 }
  vi.spyOn($u, 'run').mockResolvedValue({ code: 0, msg: '', data: { records: [line], total: 1 } })
  const difference = { differencemcode: 'FC1', status: 0 }
  const agree = shipmentSteps.find(({ name }) => name === '确认差异')!
  const { rows } = (await agree.fills!(difference))!
  expect(rows.map(({ label, shows }) => [label, shows?.(difference)])).toContainEqual(['不再发货', '节温器 ×2'])
})
