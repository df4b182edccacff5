import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { installComponents } from '@/components/install'
import staff2 from '@/pages/results/staff2.vue'
import { Page, pageKey } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { connect } from '../connect.ts'

test.each([
  ['我的提成', '林可的提成'],
  ['绩效报表', '许文杰的提成'],
])('a link to what a colleague has earned shows those who have %s: %s', (name, title) => {
  connect().signIn('salesman')
  storage.set('routerList', [{ name }] as never)
  const page = new Page('pages/results/staff2', { name: '许文杰' })
  const global = { provide: { [pageKey as symbol]: page }, plugins: [installComponents] }
  const shown = mount(staff2, { global })
  expect(shown.text()).toContain(title)
  shown.unmount()
})
