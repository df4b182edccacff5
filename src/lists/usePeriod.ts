import { reactive } from 'vue'
import { $config } from '@/common/config'
import type { Period } from '@/common/dates'
import { toast } from '@/runtime/feedback'

export const segments = ['日', '周', '月', '自'] as const
type Segment = (typeof segments)[number]

/** What the bar calls its segments; those without a name aren't offered. */
type SegmentNames = Partial<Record<Segment, string>>
const shortNames: SegmentNames = { 日: '日', 周: '周', 月: '月', 自: '自' }
/** One month at a time. */
export const monthsOnly: SegmentNames = { 月: '月' }

/** The most calendar months between the first and the last day of a range. */
const longestRange = 3
const monthsIn = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7))

const today = (): Period => {
  const day = $config.getNowFormatDate('4')
  return { start_day: day, end_day: day }
}
/** What the segments stand for. */
const running = {
  日: today,
  周: () => $config.getCurrentDay('本周'),
  月: () => $config.getCurrentDay('本月'),
}

/** The days that are covered, and what the bar shows of them. */
export interface PeriodState {
  startTime: string
  endTime: string
  calendarText: string
  /** The segment that is marked. */
  calendarName: Segment
  /** What a tap on the text picks, by the segment tapped last: 1 a day, 2 a week, 3 a month, 4 a range. */
  calendarType: number
  /** It goes on with the calendar until other days are picked. */
  running?: '日' | '周' | '月'
}

export interface PeriodConfig {
  /** Days to come are covered, too, and as many as anybody likes. */
  ahead?: true
  /** The period at first: this day, week or month, the days from one to another, or what another bar shows. */
  opensOn?: '日' | '周' | '月' | readonly [start: string, end: string] | PeriodState
  names?: SegmentNames
  /**
   * Asks for what lies in the new period. A segment starts the question anew; a day, week, month or range that was
   * picked may narrow the one that stands.
   */
  load: (chosenBy: 'segment' | 'days') => unknown
}

interface WeekOrMonth {
  selectYear: number
  selectWeek?: number
  selectMonth?: number
}

/** The period that a list covers, whole days from the first to the last. `PeriodBar` shows it. */
export function usePeriod({ names = shortNames, ahead, opensOn = names.日 ? '日' : '月', load }: PeriodConfig) {
  const state: PeriodState = {
    startTime: '',
    endTime: '',
    calendarText: '',
    calendarName: '日',
    calendarType: names.日 ? 1 : 3,
  }
  const period = reactive({
    ...state,
    names,
    ahead,

    /** A segment; "自" changes nothing before a range is picked. */
    onAction(index: number) {
      const segment = segments[index] ?? '日'
      period.calendarType = index + 1
      if (segment === '自') return
      begin(segment)
      load('segment')
    },
    calendarDanChange(day: string) {
      cover({ start_day: day, end_day: day }, '日')
      load('days')
    },
    submitTime({ selectYear, selectWeek, selectMonth = 1 }: WeekOrMonth) {
      if (selectWeek) cover($config.getChinaWeekDates(selectYear, selectWeek), '周')
      else cover($config.getMonthStartAndEnd(selectYear, selectMonth), '月')
      load('days')
    },
    calendarChange({ startDate, endDate }: { startDate: string; endDate: string }) {
      if (!ahead && monthsIn(endDate) - monthsIn(startDate) > longestRange) return toast('日期跨度不能超过三个月!')
      cover({ start_day: startDate, end_day: endDate }, '自')
      load('days')
    },
    /** The running day, week or month is today's, also on a page that stayed open over night. */
    keepUp: () => period.running && begin(period.running),
    startAnew: () => begin(names.日 ? '日' : '月'),
    /** Takes over the dates of a filter, which may name none; the page loads by itself. */
    follow(start = '', end = '') {
      if (start === period.startTime && end === period.endTime) return
      cover({ start_day: start, end_day: end }, '自')
      if (!start) period.calendarText = `~至${end || '~'}`
    },
  })

  /** What is called today or this week is marked for no other day or week. */
  const isOther = (name: Segment, start: string) =>
    name !== '自' && /^[当本]/.test(names[name] ?? '') && running[name]().start_day !== start
  function cover({ start_day, end_day }: Period, name: Segment) {
    period.running = undefined
    period.startTime = start_day
    period.endTime = end_day
    period.calendarName = isOther(name, start_day) ? '自' : name
    const days = names === monthsOnly ? `当前月份：${start_day.slice(0, 7)}月` : `${start_day}至${end_day}`
    period.calendarText = name === '日' ? start_day : days
  }
  function begin(segment: keyof typeof running) {
    cover(running[segment](), segment)
    period.running = segment
  }

  if (typeof opensOn === 'string') begin(opensOn)
  else if ('startTime' in opensOn) {
    const { startTime, endTime, calendarText, calendarName, calendarType, running } = opensOn
    Object.assign(period, { startTime, endTime, calendarText, calendarName, calendarType, running })
  } else cover({ start_day: opensOn[0], end_day: opensOn[1] }, opensOn[0] === opensOn[1] ? '日' : '自')
  return period
}

export type ListPeriod = ReturnType<typeof usePeriod>
