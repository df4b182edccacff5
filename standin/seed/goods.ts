import { kinds } from './kinds.ts'

export const brands = ['劲泽', '铂擎', '安驭', '睿川', '远铎', '恒骁', '坤擎', '捷沃特']
export const origins = ['广东', '浙江', '江苏', '山东', '河北', '进口']
export const qualities = ['原厂件', '品牌件', '副厂件', '拆车件']
export const vehicles = [
  '云岭L5 1.5T',
  '云岭L7 2.0T',
  '凌川T3 1.6L',
  '凌川T6 1.8T',
  '瀚途S2 1.5L',
  '瀚途S7 2.0T',
  '沐野C1 1.3L',
  '沐野C4 1.6L',
  '启原G6 2.4L',
  '启原G8 3.0L',
  '逐岳V5 1.9D',
  '逐岳V9 2.8D',
]

/** Every specification of the catalogue, once. */
export const specifications = [
  ...new Set(
    Object.values(kinds)
      .flatMap((groups) => Object.values(groups))
      .flatMap((text) => text.trim().split('\n'))
      .flatMap((line) => line.trim().split(' ').slice(3)),
  ),
]
