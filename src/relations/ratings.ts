import { is } from '@/common/text'
import type { RatingRow, SchemeItem } from '@/records/relations'

/** A rating that is being filled in: stars for each question, and labels. */
export interface Ratings {
  scheme: SchemeItem[]
  /** One number for each question, in the order of `scheme`. */
  stars: number[]
  /** The labels to pick from. They depend on the stars. */
  tags: Tag[]
}
export interface Tag {
  name: string
  isPicked: boolean
  /** The index of its question. */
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

/** Starts with five stars for each question. */
export const newRatings = (scheme: SchemeItem[]): Ratings => ({
  scheme,
  stars: scheme.map(() => most),
  tags: scheme.flatMap((_item, place) => tagsOf({ scheme }, place, most)),
})

/** Sets the stars of a question, and replaces its labels. */
export const rate = (ratings: Ratings, item: number, stars: number): Ratings => ({
  ...ratings,
  stars: ratings.stars.map((before, place) => (place === item ? stars : before)),
  tags: [...ratings.tags.filter((tag) => tag.item !== item), ...tagsOf(ratings, item, stars)],
})

export const pickTag = (ratings: Ratings, picked: Tag): Ratings => ({
  ...ratings,
  tags: ratings.tags.map((tag) => (tag === picked ? { ...tag, isPicked: !tag.isPicked } : tag)),
})

/** The rating for the backend: five rows for each question, one for each number of stars. */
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

/** The chosen ones of stored rows. Some backends store only these, without the mark. */
export function chosenRows(rows: RatingRow[] = []) {
  const marked = rows.filter(({ contentLevelNum }) => is(contentLevelNum, 1))
  return marked.length ? marked : rows
}
export const pickedWords = (rows: RatingRow[]): Tag[] =>
  rows.flatMap(({ contentLabel }) => split(contentLabel)).map((name) => ({ name, isPicked: true }))
