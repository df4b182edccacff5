import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import FormBox from '@/components/FormBox.vue'
import { installComponents } from '@/components/install'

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
