import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { $u } from '@/api'
import { operations } from '@/api/operations'
import { installComponents } from '@/components/install'
import { loadMenu } from '@/home/menu'
import { pageCode } from '@/pageCode'
import { Page, pageKey, parseUrl } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import type { AccountName } from '../../../standin/accounts.ts'
import { mustBeAllowed } from '../../../standin/rights.ts'
import { permissionTree } from '../../../standin/seed/jobs.ts'
import { connect } from '../connect.ts'

vi.mock(import('@/reports/doughnut'), () => ({ drawDoughnut: vi.fn() }) as never)

const people: AccountName[] = ['manager', 'salesman', 'buyer', 'cashier', 'accountant', 'storeman']

// The first one reads the code of most pages.
test.each(people)(
  'no page in the menu of the %s asks for what they may not have',
  { timeout: 180_000 },
  async (who) => {
    const { signIn, world, session } = connect()
    signIn(who)
    storage.set('storeRouter', permissionTree(who))
    const answer = vi.mocked($u.run).getMockImplementation()!
    const refused: string[] = []
    let path = ''
    vi.mocked($u.run).mockImplementation(async (name, ...sent) => {
      try {
        mustBeAllowed(operations[name as keyof typeof operations].path, { world, session, origin: '' })
      } catch {
        refused.push(`${path}: ${name}`)
      }
      return answer(name, ...sent)
    })
    const entries = (await loadMenu())!.flatMap(({ list }) => list)
    expect(entries.length).toBeGreaterThan(5)
    const pages = entries.flatMap(
      ({ appUrl }) => parseUrl((appUrl ?? '').replace('otherExpend/', 'otheRexpend/')) ?? [],
    )
    const code = (await Promise.all(pages.map(({ path }) => pageCode[path]!()))) as { default: Component }[]
    for (const [place, { default: component }] of code.entries()) {
      const page = new Page(pages[place]!.path, pages[place]!.query)
      path = page.path
      const shown = mount(component, {
        global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
      })
      await flushPromises()
      shown.unmount()
    }
    expect(refused).toEqual([])
  },
)
