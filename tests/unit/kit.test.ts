import { expect, it } from 'vitest'
import { createApp } from 'vue'
import { installKit } from '@/components/kit'

it('every control of the kit that a template uses is there', () => {
  const app = createApp({}).use(installKit)
  const templates = import.meta.glob<string>('/src/**/*.vue', { query: '?raw', import: 'default', eager: true })
  const used = Object.values(templates).flatMap((template) => template.match(/<van-[a-z-]+/g) ?? [])
  const missing = [...new Set(used)].filter((tag) => !app.component(tag.slice(1)))
  expect(used.length).toBeGreaterThan(50)
  expect(missing).toEqual([])
})
