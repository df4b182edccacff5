import type { Done, Reply } from '@/api/request'

/** Something that the shop, or a user, can set. */
export interface Parameter {
  paramName: string
  /** Several chosen values stand in one text, with "," between. */
  paramValue?: string | number
  shortDesc: string
  /** What it is good for. */
  remarks?: string
  /** What several choices come to when all are chosen. */
  defaultValue?: string
  fieldValue?: {
    type: 'radio' | 'checkbox' | 'inputNumber' | (string & {})
    options?: { name: string; value: string | number }[]
  }
}

declare module '@/api/request' {
  interface Replies {
    systemGroupList: Reply<{ name: string }[] | null>
    systemParameterPage: Reply<{ records?: Parameter[] } | null>
    updateSystemParameter: Done
  }

  interface Requests {
    /** Groups are counted from 1. */
    systemParameterPage: { groupId: number }
    updateSystemParameter: { paramName: string; paramValue: string }[]
  }
}
