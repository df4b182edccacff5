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
export interface WorkOrder {
  status?: string | number
}
