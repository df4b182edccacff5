import { type Call, type Handlers, refuse } from '../call.ts'
import { isGiven, type Params } from '../rows.ts'
import { padded } from '../seed/dice.ts'
import type { Category } from '../seed/goods.ts'

/** Three levels at most; a category's code begins with that of the one above. */
const lengthOfLevel = 2
const deepest = 3 * lengthOfLevel

const below = (categories: Category[], code: string) =>
  categories.filter(
    ({ attributecode }) => attributecode.startsWith(code) && attributecode.length === code.length + lengthOfLevel,
  )

interface CategoryNode extends Category {
  label: string
  level: number
  pname: string
  children: CategoryNode[]
}
function tree(categories: Category[]) {
  const top: CategoryNode[] = []
  const nodes = new Map<string, CategoryNode>()
  for (const category of categories) {
    const { attributecode, attributetype } = category
    const level = attributecode.length / lengthOfLevel
    nodes.set(attributecode, { ...category, label: attributetype, level, pname: '', children: [] })
  }
  for (const [code, node] of nodes) {
    const above = nodes.get(code.slice(0, -lengthOfLevel))
    node.pname = above?.attributetype ?? ''
    const siblings = above?.children ?? top
    siblings.push(node)
  }
  return top
}

const find = ({ world }: Call, field: keyof Category, value: unknown) =>
  world.categories.find((category) => String(category[field]) === String(value)) ?? refuse('分类不存在')

function checkName(siblings: Category[], attributetype: unknown, id?: number) {
  if (!isGiven(attributetype)) refuse('分类名称不能为空')
  if (siblings.some((category) => category.attributetype === attributetype && category.id !== id))
    refuse('分类名称已存在')
}

/** The records and the stock of all goods in the category and below. */
const goodsIn = ({ world }: Call, code: string) => ({
  items: world.items.filter(({ itemmattributecode }) => String(itemmattributecode).startsWith(code)),
  rows: world.stock.filter(({ attributecode }) => String(attributecode).startsWith(code)),
})

export const handlers: Handlers = {
  AttributeTypeTree: (_params, { world }) => tree(world.categories),
  attributetypeFindTreeZero: (_params, { world }) => tree(world.categories),
  AttributeTypeSave({ pid, attributetype, shopsale }: Params, call) {
    const { world } = call
    const above = isGiven(pid) && pid !== '-' ? find(call, 'attributecode', pid).attributecode : ''
    if (above.length >= deepest) refuse('最多只能有三级分类')
    const siblings = below(world.categories, above)
    checkName(siblings, attributetype)
    const last = Math.max(0, ...siblings.map(({ attributecode }) => Number(attributecode.slice(-lengthOfLevel))))
    const attributecode = above + padded(last + 1, lengthOfLevel)
    const category = { id: world.nextId('categories'), attributecode, attributetype, shopsale: Number(shopsale) || 0 }
    world.categories.push(category)
    return category
  },
  AttributeTypeUpdate({ id, attributetype, shopsale }, call) {
    const category = find(call, 'id', id)
    const { attributecode } = category
    checkName(below(call.world.categories, attributecode.slice(0, -lengthOfLevel)), attributetype, category.id)
    Object.assign(category, { attributetype, shopsale: Number(shopsale) || 0 })
    const { items, rows } = goodsIn(call, attributecode)
    for (const item of items) if (item.itemmattributecode === attributecode) item.itemmattribute5 = attributetype
    for (const row of rows) if (row.attributecode === attributecode) row.attribute5 = attributetype
  },
  AttributeTypeOnshelf({ attributecode }, call) {
    find(call, 'attributecode', attributecode).shopsale = 1
  },
  /** Takes the goods off the shelf, too. */
  AttributeTypeOffshelf({ attributecode }, call) {
    find(call, 'attributecode', attributecode)
    for (const category of call.world.categories)
      if (category.attributecode.startsWith(attributecode)) category.shopsale = 0
    const { items, rows } = goodsIn(call, attributecode)
    for (const item of items) item.itemmshopsale = 0
    for (const row of rows) row.shopsale = 0
  },
  AttributeTypeDelete({ attributecodes }, call) {
    const { attributecode } = find(call, 'attributecode', attributecodes)
    if (goodsIn(call, attributecode).items.length) refuse('分类下还有商品，不能删除')
    const kept = call.world.categories.filter((category) => !category.attributecode.startsWith(attributecode))
    call.world.categories.splice(0, Number.POSITIVE_INFINITY, ...kept)
  },
}
