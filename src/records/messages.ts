import type { Done, Reply, Rows } from '@/api/request'

/** A message from the backend: a reminder of work, or a notice of the system. */
export interface Message {
  id: number | string
  topic: string
  /** 1: not read yet. */
  status: number | string
  sendTime: string
  /** HTML. Lists don't have it, nor the codes below. */
  content?: string
  messageCode?: string
  /** The document that it is about. */
  businessCode?: string | number
}

/** A job of a repair shop. */
interface WorkOrder {
  status?: string | number
}
type WorkOrders = Reply<{ records?: WorkOrder[] } | null>

declare module '@/api/request' {
  interface Replies {
    messageDetailPage: Rows<Message>
    messageDetail: Reply<Message, { totalUnreadNum?: number | string }>
    messageDetailCountNum: Reply<number | string | null>
    messageDetailAppBatchDelete: Done
    messageDetailAppBatchReader: Done
    messageDetailGraphicApp: Reply<{ materialGraphicSubList?: { content?: string }[] } | null>
    worksheetReceiveWorksheetPage: WorkOrders
    worksheetWorksheetPage: WorkOrders
  }

  interface Requests {
    messageDetail: { id: Message['id'] }
    /** The terms of service (1) or the privacy policy (2). */
    messageDetailGraphicApp: { id: 1 | 2 }
    worksheetReceiveWorksheetPage: { queryKey?: string | number }
    worksheetWorksheetPage: { queryKey: string; status?: string; worksheetCode?: string | number }
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/user/message/detail': { query: { messageId: number | string } }
    'pages/user/help/webView': { query: { url: string } }
  }
}
