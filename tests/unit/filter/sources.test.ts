import { beforeEach, expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { conditions } from '@/components/filter/conditions'
import { screenFormFenlei, screenRows } from '@/components/filter/screenRows'
import { rowsToFilter } from '@/lists/rowsToFilter'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'

const reply = (data: unknown) => vi.spyOn($u, 'run').mockResolvedValue({ code: 0, msg: '', data })
const filterOf = async (rows: ReturnType<typeof screenRows>) => rowsToFilter((await rows) ?? [])
beforeEach(() => {
  vi.restoreAllMocks()
  useStore().setUserInfo({ comno: 'S01', comnoName: '城南总店' })
})

test('goods filters start with the current shop and the switch for zero stock', async () => {
  reply([
    { field: 'comno', name: '门店', fieldValue: null },
    { field: 'salesqty', name: '库存', fieldValue: '' },
    { field: 'itemname', name: '名称', fieldValue: null, comno: 'S02' },
  ])
  expect(await filterOf(screenRows('CQ225201'))).toEqual({ comno: 'S01', salesqty: false })
  storage.set('systemList', { isZeroStock: '1' })
  expect(await filterOf(screenRows('CQ225201'))).toEqual({ comno: 'S01', salesqty: true })
})

test('only the stock summary asks for zero stock once more, as the shop shows it', async () => {
  reply([])
  expect(await filterOf(screenFormFenlei('CP060101'))).toEqual({})
  expect(await filterOf(screenFormFenlei('CQ061201'))).toEqual({ iszerostock: '0' })
  storage.set('systemList', { isZeroStock: '1' })
  expect(await filterOf(screenFormFenlei('CQ061201'))).toEqual({ iszerostock: '1' })
})

test('no void bills are asked for, and no option before one is chosen', async () => {
  const options = [
    { name: '草稿', value: 0 },
    { name: '作废', value: '-1' },
    { name: '已审核', value: 1 },
  ]
  reply([
    { field: 'approval', name: '状态', fieldValue: { type: 'radio', options, initialValue: 0 }, initialvalue: 0 },
    { field: 'accountdate', name: '记账日期', fieldValue: 'now' },
  ])
  const [approval, ...others] = (await conditions({ drop: ['accountdate'] })('CQ070201')) ?? []
  expect(others).toEqual([])
  expect(rowsToFilter([approval!])).toEqual({})
  expect(rowsToFilter([{ ...approval!, initialvalue: 1 }])).toEqual({ approval: 1 })
})

test('columns of a report come with other names, and some are not offered', async () => {
  reply([
    { columnName: 'docdate', showName: '单据日期', showIs: 1, fieldType: 'date', fieldValue: '2024-01-01/' },
    { columnName: 'secret', showName: '内部', showIs: 0, fieldValue: 'x' },
    { columnName: 'approval', showName: '状态', showIs: '1' },
  ])
  const source = conditions({
    operation: 'querydFindQueryList',
    dates: { docdate: 'logdate' },
    states: [
      ['草稿', 0],
      ['全部', ''],
    ],
  })
  const rows = (await source('CP060801')) ?? []
  expect(rows.map(({ name }) => name)).toEqual(['单据日期', '状态'])
  expect(rowsToFilter(rows)).toEqual({ logdatestartTime: '2024-01-01' })
  expect(rows[1]?.initialvalue).toBe(1)
})
