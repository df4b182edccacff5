import { contains } from '@/common/text'

/** The tree of goods categories, on as many wheels as a form shows. */
export interface Category {
  label: string
  attributetype?: string | null
  attributecode: string
  children?: Category[] | null
}

/** Whether a category's own name has the keyword in it. */
export const matching =
  (keyword: string) =>
  ({ attributetype }: Category) =>
    contains(attributetype ?? '', keyword)

/**
 * The branches in which the keyword occurs, whole on three wheels. On two, only those of their entries stay in which it
 * occurs, or all of a branch that has it in nothing but its own name.
 */
export function findCategories(tree: Category[], keyword: string, levels: number): Category[] {
  if (!keyword) return tree
  const within = (node: Category): boolean => matching(keyword)(node) || Boolean(node.children?.some(within))
  const branches = tree.filter(within)
  if (levels !== 2) return branches
  return branches.map((branch) => {
    const children = branch.children?.filter(within)
    return children?.length ? { ...branch, children } : branch
  })
}

/** Stands where nothing has been chosen yet. */
export const unchosen: Category = { label: '请选择', attributecode: '' }

/** Below a branch that was found by its own name, or by what no wheel shows, nothing is taken that wasn't looked for. */
export const withUnchosen = (tree: Category[], is: (category: Category) => boolean, levels: number): Category[] =>
  tree.map((branch) => {
    if (levels < 2 || !branch.children?.length) return branch
    const children = withUnchosen(branch.children, is, levels - 1)
    const isFound = !is(branch) && placesOf(children, is, levels - 1)
    return { ...branch, children: isFound ? children : [unchosen, ...children] }
  })

/** What stands on each wheel when these places are chosen. */
export function wheelsOf(tree: Category[], places: number[], levels: number) {
  const wheels: Category[][] = []
  let entries: Category[] | null | undefined = tree
  for (let level = 0; level < levels; level++) {
    wheels.push(entries ?? [])
    entries = entries?.[places[level] ?? 0]?.children
  }
  return wheels
}

/** Where the wheels stand when the first such category is chosen; nothing when none is among them. */
export function placesOf(tree: Category[], is: (category: Category) => boolean, levels: number): number[] | undefined {
  for (const [place, category] of tree.entries()) {
    if (is(category)) return [place, ...Array(levels - 1).fill(0)]
    const below = levels > 1 ? placesOf(category.children ?? [], is, levels - 1) : undefined
    if (below) return [place, ...below]
  }
  return undefined
}

/** The deepest entry that is chosen. */
export const chosenCategory = (tree: Category[], places: number[], levels: number) =>
  wheelsOf(tree, places, levels)
    .map((wheel, level) => wheel[places[level] ?? 0])
    .filter(Boolean)
    .pop()

/** Begins each wheel with an entry that stands for all of it: it has the name and code of the category above. */
export const withWhole = (
  tree: Category[],
  { attributetype = '', attributecode = '' }: Partial<Category> = {},
): Category[] => [
  { label: '全部', attributetype, attributecode },
  ...tree.map((category) => ({ ...category, children: withWhole(category.children ?? [], category) })),
]
