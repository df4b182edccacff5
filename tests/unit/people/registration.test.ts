import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { installComponents } from '@/components/install'
import Registration from '@/pages/capacity/enquiry/supply.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { connect } from '../connect.ts'

test('a registration that a colleague has approved isn’t refused from an older page', async () => {
  const backend = connect()
  const party = backend.world.customers.find(({ isblacklist }) => Number(isblacklist) === 2)!
  const page = new Page('pages/capacity/enquiry/supply', { code: String(party.customercode) })
  stack.push(page)
  const form = mount(Registration, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
  await flushPromises()
  backend.ask('updateCustomermStatus', { customercode: party.customercode })
  const approved = party.isblacklist
  expect(approved).not.toBe(2)
  const refuse = form.findAll('button').find((button) => button.text() === '拒绝')!
  await refuse.trigger('click')
  await flushPromises()
  expect(party.isblacklist).toBe(approved)
})
