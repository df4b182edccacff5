/** The tree of goods categories, on as many wheels as a form shows. */
export interface Category {
  label: string
  attributetype?: string | null
  attributecode: string
  children?: Category[] | null
}

const matches = (keyword: string) => {
  const itself = ({ attributetype }: Category) => Boolean(attributetype?.includes(keyword))
  const within = (node: Category): boolean => itself(node) || Boolean(node.children?.some(within))
  return { itself, within }
}

/**
 * The branches in which the keyword occurs. On two wheels only the matching entries of a branch stay, and all of one that
 * matches itself.
 */
export function findCategories(tree: Category[], keyword: string, levels: number): Category[] {
  if (!keyword) return tree
  const { itself, within } = matches(keyword)
  const branches = tree.filter(within)
  if (levels !== 2) return branches
  return branches.map((branch) => {
    const children = branch.children?.filter(itself)
    return children?.length || !itself(branch) ? { ...branch, children } : branch
  })
}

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

/** Where the wheels stand when this category is chosen; nothing when it isn't among them. */
export function placesOf(tree: Category[], name: string, levels: number): number[] | undefined {
  for (const [place, { label, children }] of tree.entries()) {
    if (label === name) return [place, ...Array(levels - 1).fill(0)]
    const below = levels > 1 ? placesOf(children ?? [], name, levels - 1) : undefined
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
