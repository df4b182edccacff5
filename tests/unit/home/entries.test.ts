import { expect, test } from 'vitest'
import { hasEntry } from '@/home/entries'
import { flatten } from '@/home/menu'
import { parseUrl } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { permissionTree } from '../../../standin/seed/jobs.ts'
import { menuLists } from '../../../standin/seed/menu.ts'

const entries = Object.values(menuLists())
  .flat()
  .flatMap(({ name, appUrl }) => {
    const target = appUrl && parseUrl(appUrl.replace('otherExpend/', 'otheRexpend/'))
    return target ? [{ name, path: target.path }] : []
  })
/** The marketplace and the vehicle catalogue have doors of their own on the home page. */
const isOpenToAll = ({ path }: { path: string }) =>
  /^pages\/(order|mallMenu|models|AI|user\/recharge|index\/inquireEPC)\//.test(path)

test('each function of the menu opens its page by address, and without it the page stays closed', () => {
  const functions = flatten(permissionTree('admin'))
  for (const { name, path } of entries.filter((entry) => !isOpenToAll(entry))) {
    storage.set(
      'routerList',
      functions.filter((one) => one.name === name),
    )
    expect(hasEntry(path), name).toBe(true)
    storage.set('routerList', [])
    expect(hasEntry(path), name).toBe(false)
  }
})

test('a function with a name of the backend’s own opens the page to which its menu leads', () => {
  const own = { name: '应收管理', type: 5, appUrl: '/pages/collection/collection?type=1', listId: 1 }
  storage.set('appUserCommonList', { itemType1: [{ title: '财务', id: 'financeList', type: '5', list: [own] }] })
  const mayOpen = (name: string) => {
    storage.set('routerList', [{ name, type: 5 }])
    return hasEntry('pages/collection/collection')
  }
  expect(['应收管理', '应付管理'].map(mayOpen)).toEqual([true, false])
})
