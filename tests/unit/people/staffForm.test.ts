import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { interceptForm } from '@/api/form'
import { installComponents } from '@/components/install'
import StaffForm from '@/pages/user/staffRecord/add/add.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'
import { connect } from '../connect.ts'

test.each([
  ['an administrator sets passwords of others', 0, ['sys:4096', 'sys:4105'], 'Y001', true, true],
  ['who may only edit the records of staff sets none', 1, ['sys:4096'], 'Y003', false, true],
  ['who may do both does neither with an administrator', 1, ['sys:4096', 'sys:4105'], 'Y001', false, false],
])('%s', async (_who, usertype, rights, code, setsPassword, maySave) => {
  const { world } = connect()
  const answer = vi.mocked($u.run).getMockImplementation()!
  vi.mocked($u.run).mockImplementation(async (name, ...asked) => {
    const reply = await answer(name, ...asked)
    return name === 'classifyInquire' && reply ? interceptForm(reply) : reply
  })
  const member = world.users.find(({ usercode }) => usercode === code)!
  const before = { password: member.password, roles: member.roles }
  useStore().setToken('T')
  useStore().setTabs(JSON.stringify(rights))
  storage.set('userItem', { usertype })
  const page = new Page('pages/user/staffRecord/add/add', { code })
  stack.push(page)
  const form = mount(StaffForm, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
  await flushPromises()
  await flushPromises()
  expect(form.find('[placeholder=为空则保留原密码]').exists()).toBe(setsPassword)
  const role = form.findAll('.van-field').find((row) => row.text().startsWith('权限角色'))!
  expect(role.get('input').element.value).toBe(code === 'Y001' ? '管理员' : '销售员')
  const save = form.findAll('button').find((button) => button.text() === '修改')
  expect(Boolean(save)).toBe(maySave)
  if (!save) return
  await save.trigger('click')
  await vi.waitFor(() => expect(vi.mocked($u.run).mock.calls.some(([name]) => name === 'userUpdate')).toBe(true))
  expect(member).toMatchObject(before)
})
