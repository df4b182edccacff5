import { expect, test } from 'vitest'
import { claim } from '@/money/claim'
import type { MoneyDocument } from '@/money/document'
import { expenses } from '@/money/otherMoney'
import { setPageLoaders, topPage } from '@/runtime/pages'
import { useStore } from '@/store'

test.each<[string, MoneyDocument, string, object, object]>([
  [
    'a supplier who is paid at once ends the debt of the one before',
    expenses,
    'customername',
    { customercode: 'G2', customername: '乙', acctype: '现金' },
    { acctype: '现金', isarrear: 0 },
  ],
  [
    'nor does the debt go on while nobody knows how the next one is paid',
    expenses,
    'customername',
    { customercode: 'G3', customername: '丙' },
    { acctype: '', isarrear: 0 },
  ],
  [
    'nobody is paid to the account of another',
    claim,
    'username',
    { usercode: 'Y2', username: '乙', bankaccount: null },
    { openingbank: '', bankaccount: '', handphone1: '' },
  ],
])('%s', async (_name, { rows }, field, selectedList, taken) => {
  const chooser = async () => ({ default: {} })
  setPageLoaders({
    'pages/user/supplier/supplier': chooser,
    'pages/capacity/apply/clientList/clientList': chooser,
  })
  useStore().setToken('T')
  useStore().setTabs('["sys:3175"]')
  const chosen = rows.find((row) => row.field === field)?.pick?.({ detailsList: [] } as never)
  topPage.value?.answer('backData', { selectedList })
  expect(await chosen).toMatchObject({ ...selectedList, ...taken })
})
