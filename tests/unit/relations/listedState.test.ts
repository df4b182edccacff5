import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { installComponents } from '@/components/install'
import VisitPage from '@/pages/access/add.vue'
import ComplaintPage from '@/pages/capacity/enquiry/complainDetails.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { connect } from '../connect.ts'

test.each([
  ['pages/access/add', VisitPage, 'visitmPage', 'visitmGetDetail', 'isVisitOver'],
  ['pages/capacity/enquiry/complainDetails', ComplaintPage, 'complaintPage', 'complaintSelectOne', 'complaintStatus'],
] as const)(
  'what is open can be settled, though only its list says so: %s',
  async (path, component, list, read, state) => {
    const backend = connect()
    backend.signIn('admin')
    const run = vi.mocked($u.run)
    const answer = run.getMockImplementation()!
    run.mockImplementation(async (name, ...asked) => {
      const reply: any = await answer(name, ...asked)
      if (name === read) delete reply.data[state]
      return reply
    })
    const [content] = backend.ask(list, { [state]: '0' }).records
    const page = new Page(path, { content, complaintSource: '1' } as never)
    stack.push(page)
    const shown = mount(component, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
    await flushPromises()
    expect(shown.findAll('button').map((button) => button.text())).toContain('确认提交')
  },
)
