import { contains } from '@/common/text'

/** A category of goods, with those below it. */
export interface Category {
  label: string
  attributetype?: string | null
  attributecode: string
  children?: Category[] | null
}

/** Whether a category's own name contains the keyword. */
export const matching =
  (keyword: string) =>
  ({ attributetype }: Category) =>
    contains(attributetype ?? '', keyword)

/**
 * The branches that contain the keyword. On two wheels they keep only the matching entries, or all if none matches but
 * the branch itself.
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

/** The first entry of a wheel on which nothing is chosen yet. */
export const unchosen: Category = { label: '请选择', attributecode: '' }

/** Adds "请选择" below branches that match themselves, or show no match: nothing below is chosen by accident then. */
export const withUnchosen = (tree: Category[], is: (category: Category) => boolean, levels: number): Category[] =>
  tree.map((branch) => {
    if (levels < 2 || !branch.children?.length) return branch
    const children = withUnchosen(branch.children, is, levels - 1)
    const isFound = !is(branch) && placesOf(children, is, levels - 1)
    return { ...branch, children: isFound ? children : [unchosen, ...children] }
  })

/** The entries of each wheel when these places are chosen. */
export function wheelsOf(tree: Category[], places: number[], levels: number) {
  const wheels: Category[][] = []
  let entries: Category[] | null | undefined = tree
  for (let level = 0; level < levels; level++) {
    wheels.push(entries ?? [])
    entries = entries?.[places[level] ?? 0]?.children
  }
  return wheels
}

/** The places of the first category for which `is` is true, one for each wheel. Undefined when there is none. */
export function placesOf(tree: Category[], is: (category: Category) => boolean, levels: number): number[] | undefined {
  for (const [place, category] of tree.entries()) {
    if (is(category)) return [place, ...Array(levels - 1).fill(0)]
    const below = levels > 1 ? placesOf(category.children ?? [], is, levels - 1) : undefined
    if (below) return [place, ...below]
  }
  return undefined
}

/** The deepest chosen category. */
export const chosenCategory = (tree: Category[], places: number[], levels: number) =>
  wheelsOf(tree, places, levels)
    .map((wheel, level) => wheel[places[level] ?? 0])
    .filter(Boolean)
    .pop()

/** Adds "全部" to each wheel, with the name and code of the category above. */
export const withWhole = (
  tree: Category[],
  { attributetype = '', attributecode = '' }: Partial<Category> = {},
): Category[] => [
  { label: '全部', attributetype, attributecode },
  ...tree.map((category) => ({ ...category, children: withWhole(category.children ?? [], category) })),
]
