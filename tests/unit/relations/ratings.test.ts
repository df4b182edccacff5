import { describe, expect, it } from 'vitest'
import type { RatingRow } from '@/records/relations'
import { chosenRows, newRatings, pickedWords, pickTag, type Ratings, rate, ratingRows } from '@/relations/ratings'

const scheme = [
  { content: '态度', titleStarOne: '差', labelStarOne: '冷淡', titleStarFive: '好', labelStarFive: '热情/耐心' },
  { content: '速度', titleStarThree: '一般', labelStarThree: '稍慢', titleStarFive: '快', labelStarFive: '提前' },
]
const names = ({ tags }: Ratings) => tags.map(({ name, isPicked }) => (isPicked ? `[${name}]` : name)).join(' ')
const pick = (ratings: Ratings, ...wanted: string[]) =>
  wanted.reduce((now, name) => pickTag(now, now.tags.find((tag) => tag.name === name)!), ratings)

describe('ratings', () => {
  it('offer the words of the stars that are chosen; those of other stars are forgotten, and new ones come last', () => {
    const first = pick(newRatings(scheme), '热情', '提前')
    expect(names(first)).toBe('[热情] 耐心 [提前]')
    const worse = rate(first, 0, 1)
    expect(names(worse)).toBe('[提前] 冷淡')
    expect(names(rate(worse, 0, 5))).toBe('[提前] 热情 耐心')
    expect(names(rate(first, 0, 5))).toBe('[提前] 热情 耐心')
    expect(names(rate(first, 1, 2))).toBe('[热情] 耐心')
  })

  it('are stored as five rows for each thing, one of them chosen with the words that were picked', () => {
    const rows = ratingRows(rate(pick(newRatings(scheme), '耐心', '热情'), 1, 3), 'C0141', '001')
    expect(rows.map(({ contentLevelScore }) => contentLevelScore)).toEqual([1, 2, 3, 4, 5, 1, 2, 3, 4, 5])
    const common = { functionCode: 'C0141', comno: '001' }
    expect(rows.filter(({ contentLevelNum }) => contentLevelNum === 1)).toEqual([
      {
        ...common,
        content: '态度',
        contentLevel: '好',
        contentLevelScore: 5,
        contentLevelNum: 1,
        contentLabel: '热情/耐心',
      },
      { ...common, content: '速度', contentLevel: '一般', contentLevelScore: 3, contentLevelNum: 1, contentLabel: '' },
    ])
    expect(rows[0]).toMatchObject({ contentLevel: '差', contentLabel: '冷淡', contentLevelNum: 0 })
  })

  it('show what was chosen, also where a backend keeps nothing else and doesn’t say so', () => {
    const stored = ratingRows(pick(newRatings(scheme), '热情'))
    const shown = (rows: RatingRow[]) => [rows.map(({ content }) => content), pickedWords(rows).map(({ name }) => name)]
    expect(shown(chosenRows(stored))).toEqual([['态度', '速度'], ['热情']])
    const unmarked = chosenRows(stored).map(({ contentLevelNum, ...row }) => row)
    expect(shown(chosenRows(unmarked))).toEqual([['态度', '速度'], ['热情']])
  })
})
