import type { Reply } from './request'
export const interceptForm = (reply: Reply) => reply
