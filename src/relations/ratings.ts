import { is } from '@/common/text'
import type { RatingRow, SchemeItem } from '@/records/relations'

/** Stars for each thing that is rated, and words that say why. */
export interface Ratings {
  scheme: SchemeItem[]
  /** By the place in the scheme. */
  stars: number[]
  /** What can be picked now; `item` is the place in the scheme. */
  tags: Tag[]
}
export interface Tag {
  name: string
  isPicked: boolean
  item?: number
}

const most = 5
const levels = (['One', 'Two', 'Three', 'Four', 'Five'] as const).map((count, place) => ({
  stars: place + 1,
  title: (item: SchemeItem) => item[`titleStar${count}`] ?? '',
  words: (item: SchemeItem) => item[`labelStar${count}`] ?? '',
}))
const split = (words?: string | null) => (words ?? '').split('/').filter(Boolean)

export const titleOf = (item: SchemeItem, stars: number) => levels[stars - 1]?.title(item) ?? ''
function tagsOf({ scheme }: Pick<Ratings, 'scheme'>, item: number, stars: number): Tag[] {
  const rated = scheme[item]
  return rated ? split(levels[stars - 1]?.words(rated)).map((name) => ({ item, name, isPicked: false })) : []
}

/** Everything was fine until somebody says otherwise. */
export const newRatings = (scheme: SchemeItem[]): Ratings => ({
  scheme,
  stars: scheme.map(() => most),
  tags: scheme.flatMap((_item, place) => tagsOf({ scheme }, place, most)),
})

/** Other stars have other words, and none of them is picked yet. */
export const rate = (ratings: Ratings, item: number, stars: number): Ratings => ({
  ...ratings,
  stars: ratings.stars.map((before, place) => (place === item ? stars : before)),
  tags: [...ratings.tags.filter((tag) => tag.item !== item), ...tagsOf(ratings, item, stars)],
})

export const pickTag = (ratings: Ratings, picked: Tag): Ratings => ({
  ...ratings,
  tags: ratings.tags.map((tag) => (tag === picked ? { ...tag, isPicked: !tag.isPicked } : tag)),
})

/** As they are stored: a row for each number of stars that each thing could have had. */
export const ratingRows = ({ scheme, stars, tags }: Ratings, functionCode = '', comno = ''): RatingRow[] =>
  scheme.flatMap((item, place) => {
    const picked = tags.filter((tag) => tag.item === place && tag.isPicked).map(({ name }) => name)
    return levels.map((level) => {
      const isChosen = level.stars === stars[place]
      return {
        functionCode,
        content: item.content,
        contentLevel: level.title(item),
        contentLevelScore: level.stars,
        contentLevelNum: isChosen ? 1 : 0,
        contentLabel: isChosen ? picked.join('/') : level.words(item),
        comno,
      }
    })
  })

/** What was chosen, of rows that were stored. Some backends keep no others, and don't mark them. */
export function chosenRows(rows: RatingRow[] = []) {
  const marked = rows.filter(({ contentLevelNum }) => is(contentLevelNum, 1))
  return marked.length ? marked : rows
}
export const pickedWords = (rows: RatingRow[]): Tag[] =>
  rows.flatMap(({ contentLabel }) => split(contentLabel)).map((name) => ({ name, isPicked: true }))
