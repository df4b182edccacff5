import { Lock } from '@lucide/vue'
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import EntryField from '@/session/EntryField.vue'

test('the eye shows a password that was typed now, and never one that the phone has filled in', async () => {
  const given = { icon: Lock, placeholder: '', autocomplete: '', secret: 'shown on demand' } as const
  const field = mount(EntryField, { props: { ...given, modelValue: 'remembered' } })
  const eye = () => field.find('button')
  expect(eye().exists()).toBe(false)
  // What is left of it is still somebody else's.
  await field.setProps({ modelValue: 'remembere' })
  expect(eye().exists()).toBe(false)
  await field.setProps({ modelValue: '' })
  await field.setProps({ modelValue: 'typed' })
  await eye().trigger('click')
  expect(field.get('input').attributes('type')).toBe('text')

  const input = field.get('input')
  Object.assign(input.element, { matches: (state: string) => state === ':-webkit-autofill' })
  await input.setValue('of somebody else')
  expect([eye().exists(), input.attributes('type')]).toEqual([false, 'password'])
})
