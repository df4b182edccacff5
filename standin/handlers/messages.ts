import { Answer, type Call, type Handlers, refuse } from '../call.ts'
import { byName, equals, narrow, type Params, paged } from '../rows.ts'
import { agreements, writeMessages } from '../seed/messages.ts'

const tests = { ...byName(equals, 'type status acceptCode'), sendType: () => true }
/** The messages of whoever asks. */
const own = ({ world, session }: Call, params: Params = {}) =>
  narrow(
    world.table('messages').filter(({ acceptCode }) => acceptCode === session.usercode),
    params,
    tests,
  )
const countUnread = (call: Call) => own(call, { status: 1 }).length

export const seed = writeMessages

export const handlers: Handlers = {
  messageDetailPage(params, call) {
    const { records, ...page } = paged(own(call, params), params)
    return { ...page, records: records.map(({ content, ...message }) => message) }
  },
  messageDetail({ id }, call) {
    const message = own(call).find((one) => String(one.id) === String(id)) ?? refuse('消息不存在')
    message.status = 0
    return new Answer(message, { totalUnreadNum: countUnread(call) })
  },
  messageDetailCountNum: (_params, call) => countUnread(call),
  messageDetailAppBatchReader({ type }, call) {
    for (const message of own(call, { type })) message.status = 0
  },
  messageDetailAppBatchDelete({ type }, call) {
    const messages = call.world.table('messages')
    for (const message of own(call, { type })) messages.splice(messages.indexOf(message), 1)
  },
  messageDetailGraphicApp: ({ id }) => ({
    materialGraphicSubList: [{ content: agreements[id] ?? refuse('协议不存在') }],
  }),
}
