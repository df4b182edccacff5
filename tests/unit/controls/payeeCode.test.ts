import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { installComponents } from '@/components/install'
import PayeeCode from '@/components/PayeeCode.vue'

const show = (amount?: number) =>
  mount(PayeeCode, {
    props: { amount, code: 'https://example.test/gone.png' },
    global: { plugins: [installComponents], stubs: { teleport: true } },
  })

test('money is taken without the shop’s code, when its picture can’t be had', async () => {
  const code = show(25)
  await code.get('img').trigger('error')
  expect(code.text()).toContain('收款码加载失败')
  expect(code.text()).toContain('¥25.00')
  await code.get('.van-dialog__confirm').trigger('click')
  expect(code.emitted('done')?.[0]).toEqual([true])
})

test('a code that is only shown asks for nothing', () => {
  expect(
    show()
      .findAll('button')
      .map((button) => button.text()),
  ).toEqual(['关闭'])
})
