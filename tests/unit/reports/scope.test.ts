import { expect, test } from 'vitest'
import { salesReport } from '@/reports/sales'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'

test.each(salesReport.modes.map((mode) => [mode.title, mode] as const))(
  '%s shows the sales of others only to those whose role allows it',
  (_title, { params }) => {
    useStore().setUserInfo({ username: '林可' })
    const asked = () => params?.({ filter: {}, search: '', tab: 0 })
    expect(asked()).toMatchObject({ salesmanname: '林可' })
    storage.set('userOtherRoleDTO', { inquireDocument: 1 } as never)
    expect(asked()).not.toHaveProperty('salesmanname')
  },
)
