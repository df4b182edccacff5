import { $u, attempt, type CallName } from '@/api'
import { dayOf } from '@/common/dates'
import { money } from '@/common/money'
import { askAct } from '@/components/askAct'
import { askText } from '@/components/askText'
import type { Step } from '@/lists/steps'
import type { RecordList } from '@/lists/useRecordList'
import type { Party } from '@/records/people'
import { toast } from '@/runtime/feedback'

const states = ['已启用', '已停用', '待审核']

/** The props of a party's card. */
export const cardOf = (party: Party, ownState = true, usualType = '') => ({
  name: party.customername,
  picture: (party.parameterMappiclist ?? []).find((url) => !url.includes('.webp')),
  sex: party.sex,
  type: party.customertype || usualType,
  phone: party.handphone,
  state: ownState ? states[Number(party.isblacklist)] : undefined,
  facts: [
    { label: '欠款金额', value: money(party.totalbalanceamount), isAmount: true },
    { label: '业务员', value: party.relasalesman || '无' },
    { label: '建档日期', value: dayOf(party.createdate) || '--' },
    { label: '联系人', value: party.linkman || '无' },
  ],
})

/** Finds customers (0) or suppliers (1) with the same name. Undefined when it fails. */
export const namesakes =
  (type: 0 | 1) =>
  async ({ customername }: Partial<Party>) => {
    const reply = await $u.run('customermListByName', { customername, type })
    return reply && (reply.data ?? [])
  }

const done = { 停用: '修改成功', 启用: '修改成功', 审核: '审核成功', 删除: '删除成功' }

/** Gives the new name; nothing when the user went back. */
const renameParty = (operation: CallName, { customercode, customername: value }: Party) =>
  askText({
    title: '改名称',
    placeholder: '请输入新的客户名称,原历史将被替换',
    value,
    async send(customername) {
      if (!customername) return toast('名称不能为空')
      return (await attempt(operation, { customercode, customername })).reply
    },
  })

/** The list that the party stands in. */
export type Records = Pick<RecordList<Party>, 'refresh' | 'renew' | 'restart'>

/** Steps that change a party. The list shows it on the given tab afterwards; otherwise it looks again. */
export const changeSteps =
  (records: Records) =>
  (name: keyof typeof done, operation: CallName, tab?: number): Step<Party> => ({
    name,
    confirms: ({ customername }) => askAct(`！是否要${name}${customername}`),
    operation,
    sends: ({ customercode }) => (name === '审核' ? { customercode } : { customercodelist: [customercode] }),
    done: done[name],
    next: () => records.refresh(tab),
  })
export const renameStep = (operation: CallName, records: Records): Step<Party> => ({
  name: '改名称',
  async next(party) {
    if (!(await renameParty(operation, party))) return
    toast('修改成功')
    records.refresh()
  },
})
