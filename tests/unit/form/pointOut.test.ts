import { expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { pointOut } from '@/components/pointOut'

const pages = `
  <div class="page page-covered"><button id="below">搜索商品、客户</button></div>
  <div class="page"><button id="party">客户名称</button>
  <h2 class="heading">添加配件 <button id="parts">去添加</button></h2>
  <button id="goods">添加商品</button>
  <input id="price" aria-label="成本价"><input id="net" aria-label="不含税成本价">
  <input id="first" aria-label="费用名称"><input id="second" aria-label="费用名称">
  <input id="bin" placeholder="请选择仓位">
  <button id="save">保存</button></div>`

test.each([
  ['请选择客户！', 'party'],
  ['请添加询价配件！', 'parts'],
  ['请选择出库商品', 'goods'],
  ['不含税成本价不能为空', 'net'],
  ['第1条费用名称不能为空', 'first'],
  ['第2条费用名称不能为空', 'second'],
  ['请选择仓位', 'bin'],
  ['图片还没有保存', undefined],
])('"%s" leads to what is missing', async (message, id) => {
  // Nothing is laid out here.
  const laidOut = vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList)
  Element.prototype.scrollIntoView ??= () => {}
  document.body.innerHTML = pages
  onTestFinished(() => {
    laidOut.mockRestore()
    document.body.innerHTML = ''
  })
  pointOut(message)
  await nextTick()
  expect(document.querySelector('[aria-invalid]')?.id).toBe(id)
})
