import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { installComponents } from '@/components/install'
import ComplaintPage from '@/pages/capacity/enquiry/complaint.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { connect } from '../connect.ts'

test('the shop reads what became of its complaint', async () => {
  const { ask } = connect()
  const complaint = { code: 'XJ1', functionCode: 'C0146', complaintSource: 2, comno: '001', complaintAppeal: '换货' }
  const { complaintNo } = ask('complaintSave', complaint)
  async function read() {
    const page = new Page('pages/capacity/enquiry/complaint', { content: { quotationxcode: 'XJ1' } })
    stack.push(page)
    const form = mount(ComplaintPage, {
      global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
    })
    await flushPromises()
    return form.findAll('input').map(({ element }) => element.value)
  }
  expect(await read()).not.toContain('客户接受')
  ask('complaintDispose', { complaintNo, disposeWay: '补发', disposeResult: '客户接受' })
  expect(await read()).toEqual(expect.arrayContaining(['换货', '补发', '客户接受']))
})
