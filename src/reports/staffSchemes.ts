import { everyRow } from '@/api/everyRow'
import type { StaffMonth } from '@/records/reports'
import { openedCards } from './opened'

/** Reads the commission schemes in a member's month when its card is opened. */
export const staffSchemes = openedCards((row: StaffMonth) => {
  const { comno, userCode, userName, userRole, year, month, yearNumMonthNum } = row
  const days = { yearNum: year, monthNum: Number(month), yearNumMonthNum }
  const asked = { comno, userCode, userName, userRole, ...days, size: 20 }
  return everyRow('getCommissionUserDetailList', asked)
})
