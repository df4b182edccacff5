import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import FormBox from '@/components/FormBox.vue'
import { installComponents } from '@/components/install'
import { Page, pageKey, stack, typedOn } from '@/runtime/pages'

interface Unit {
  name: string
}

it('a save that is answered late leaves the box open that has been opened meanwhile', async () => {
  let answer = (_saved: boolean) => {}
  const box = mount(FormBox<Unit>, {
    props: {
      modelValue: { name: '只' },
      'onUpdate:modelValue': (modelValue?: Unit) => box.setProps({ modelValue }),
      title: '单位',
      rows: [{ label: '单位', field: 'name' as const }],
      save: () =>
        new Promise((resolve) => {
          answer = resolve
        }),
    },
    global: { plugins: [installComponents] },
  })
  await box.find('form').trigger('submit')
  await box.setProps({ modelValue: undefined })
  await box.setProps({ modelValue: { name: '卷' } })
  answer(true)
  await flushPromises()
  expect(box.props('modelValue')).toEqual({ name: '卷' })
})

it('what was typed waits for its record after the app was loaded again, beside what a colleague has changed', async () => {
  const rows = [{ label: '单位', field: 'name' as const }]
  const open = (page: Page, subject: string, modelValue?: Unit & { note: string }) => {
    const box = mount(FormBox<Unit & { note: string }>, {
      props: {
        ...{ title: '单位', subject, rows, save: async () => true, modelValue },
        'onUpdate:modelValue': (modelValue?: Unit & { note: string }) => box.setProps({ modelValue }),
      },
      global: { plugins: [installComponents], provide: { [pageKey]: page } },
    })
    return box
  }
  const page = new Page('pages/user/classify/classify', {})
  const box = open(page, '7', { name: '只', note: '' })
  expect(typedOn(page)).toEqual([])
  await box.find('textarea').setValue('卷')
  const above = typedOn(page)[0]?.keeps?.() as Page['above']

  const later = Object.assign(new Page('pages/user/classify/classify', {}), { above })
  stack.push(later)
  const another = open(later, '8', { name: '套', note: '' })
  await flushPromises()
  expect(another.props('modelValue')).toEqual({ name: '套', note: '' })
  const same = open(later, '7')
  await same.setProps({ modelValue: { name: '只', note: '新' } })
  expect(same.props('modelValue')).toEqual({ name: '卷', note: '新' })
})
