import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { Quill } from '@/components/editor/quill'
import Editors from '@/components/editors.vue'

/** jsdom lays nothing out. */
Range.prototype.getBoundingClientRect = () => document.body.getBoundingClientRect()

it('hands back HTML that looks the same on any page, and nothing that acts by itself', () => {
  const text =
    '<ul><li style="text-align: center;">一</li><li>二</li></ul><p><br></p><p style="margin-left: 2em;">a b</p><img src="x" onerror="alert(1)">'
  const editor = mount(Editors, { props: { editorText: text, weizhi: 'detail' }, attachTo: document.body })
  const field = Quill.find(editor.get('.ql-container').element) as Quill
  field.insertText(0, '第', 'user')
  expect(editor.emitted('changeEditor')?.pop()).toEqual([
    '<ul><li style="text-align: center;">第一</li><li>二</li></ul><p><br></p><p style="margin-left: 2em;">a b</p><p><img src="x"></p>',
    'detail',
  ])
  editor.unmount()
})

it('a text that arrives after its form is kept, table and all, when nobody changes it', async () => {
  const table = '<table><tbody><tr><td>尺寸</td></tr></tbody></table>'
  const editor = mount(Editors, { props: { editorText: '' } })
  await editor.setProps({ editorText: table })
  await editor.get('.ql-editor').trigger('blur')
  expect(editor.emitted('changeEditor')).toEqual([[table, undefined]])
})

it('goes on behind a date that was put in', async () => {
  const editor = mount(Editors, { props: { editorText: '<p>见</p>' }, attachTo: document.body })
  const field = Quill.find(editor.get('.ql-container').element) as Quill
  field.setSelection(1, 0)
  await editor.get('[aria-label=插入日期]').trigger('click')
  expect(field.getSelection()?.index).toBe(field.getText().trimEnd().length)
  expect(field.getText()).toMatch(/^见\d{4}\//)
})

it('a picture that was drawn to another size keeps it', async () => {
  const editor = mount(Editors, {
    props: { editorText: '<p><img src="x" width="200" height="90"></p>' },
    attachTo: document.body,
  })
  await nextTick()
  const picture = editor.get('img').element
  vi.spyOn(picture, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 200, 90))
  vi.spyOn(editor.get('.ql-editor').element, 'clientWidth', 'get').mockReturnValue(330)
  await editor.get('img').trigger('click')
  expect(editor.text()).toContain('200 × 90')
  const corner = editor.get('.right.bottom')
  corner.element.setPointerCapture = () => {}
  for (const [type, clientX] of [
    ['pointerdown', 200],
    ['pointermove', 260],
    ['pointermove', 290],
    ['pointerup', 290],
  ] as const)
    await corner.trigger(type, { clientX })
  expect(editor.emitted('changeEditor')?.pop()).toEqual(['<p><img src="x" width="290"></p>', undefined])

  await editor.get('[aria-label=放大图片]').trigger('click')
  expect(editor.emitted('changeEditor')?.pop()).toEqual(['<p><img src="x" width="222"></p>', undefined])
})
