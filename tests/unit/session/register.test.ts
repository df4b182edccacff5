import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import Register from '@/pages/login/register.vue'
import { Page, pageKey } from '@/runtime/pages'
import { useStore } from '@/store'

test.each([
  ['ten seconds ago', -10, '50秒后重新获取'],
  ['more than a minute ago', -61, '获取验证码'],
])('a code that was asked for %s', (_name, seconds, says) => {
  useStore().setCaptchaNum(Date.now() + seconds * 1000)
  const page = new Page('pages/login/register', {})
  const wrapper = mount(Register, {
    global: { provide: { [pageKey as symbol]: page }, stubs: ['van-button', 'k-navigation'] },
  })
  expect(wrapper.get('.code').text()).toBe(says)
  wrapper.unmount()
})
