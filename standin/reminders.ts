import { type Call, timeOf } from './call.ts'
import type { Params } from './rows.ts'
import { switchesOf } from './users.ts'

/** Colleagues hear of a new document that waits for its check, if the firm wants that for its kind. */
export function remind(name: string, { docno, operatorname }: Params, call: Call) {
  const { world, session, at } = call
  const kinds = String(switchesOf(world).remindKinds ?? '').split(',')
  if (at || !kinds.some((kind) => name === `${kind}单`)) return
  const content = `<p>${operatorname}开了${name} <b>${docno}</b>，请审核。</p>`
  const message = { type: 2, topic: '单据提醒', content, status: 1, sendTime: timeOf(call), businessCode: '' }
  for (const { usercode, account } of world.users)
    if (account && usercode !== session.usercode)
      world.table('messages').unshift({ ...message, id: world.nextId('messages'), acceptCode: usercode })
}
