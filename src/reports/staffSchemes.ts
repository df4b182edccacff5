import { $u } from '@/api'
import type { SchemeSum, StaffMonth } from '@/records/reports'
import { openedCards } from './opened'

/** What somebody's month is made of. */
export const staffSchemes = openedCards(async (row: StaffMonth) => {
  const { comno, userCode, userName, userRole, year, month, yearNumMonthNum } = row
  const days = { yearNum: year, monthNum: Number(month), yearNumMonthNum }
  const asked = { comno, userCode, userName, userRole, ...days, current: 1, size: 20 }
  const reply = await $u.run<SchemeSum[]>('getCommissionUserDetailList', asked)
  return reply && (reply.data ?? [])
})
