import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import CleanHtml from '@/components/CleanHtml.vue'

test('HTML from outside keeps its looks, but nothing that acts or that could be typed into', () => {
  const form = '<form action="https://a.example"><label>密码<input type="password"></label><button>登录</button></form>'
  const html = `<p style="color: red" onclick="steal()">说明</p>${form}<style>* { display: none }</style><script>steal()</script>`
  const shown = mount(CleanHtml, { props: { html } })
  expect(shown.get('.html').element.innerHTML).toBe('<p style="color: red">说明</p>密码登录')
})

test('its links open beside the app, when they are web addresses', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const map = '<img alt="" usemap="#m"><map name="m"><area href="https://a.example/login" coords="0,0,9,9"></map>'
  const html = `<a href="https://a.example/x"><b>one</b></a><a href="/company/login">two</a>${map}`
  const shown = mount(CleanHtml, { props: { html }, attachTo: document.body })
  await shown.get('b').trigger('click')
  expect(open.mock.calls.map(([address]) => address)).toEqual(['https://a.example/x'])
  // Nothing else can be followed: it would take the place of the app.
  expect(shown.findAll('[href]').map(({ element }) => element.tagName)).toEqual(['A', 'A'])
  shown.unmount()
})
