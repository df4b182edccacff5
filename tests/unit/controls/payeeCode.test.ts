import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { installComponents } from '@/components/install'
import PayeeCode from '@/components/PayeeCode.vue'

test('money is taken without the shop’s code, when its picture can’t be had', async () => {
  const props = { amount: 25, code: 'https://example.test/gone.png' }
  const code = mount(PayeeCode, { props, global: { plugins: [installComponents], stubs: { teleport: true } } })
  await code.get('img').trigger('error')
  expect(code.text()).toContain('收款码加载失败')
  expect(code.text()).toContain('¥25.00')
  await code.get('.van-dialog__confirm').trigger('click')
  expect(code.emitted('done')?.[0]).toEqual([true])
})
