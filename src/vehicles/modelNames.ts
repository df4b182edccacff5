/**
 * Each brand has its own levels of choices. A rule has the numbers of the levels for the series, for the year, and of
 * `more` levels for the name of the model.
 */
interface Rule {
  series: number
  year?: number
  more?: readonly number[]
}
const rule = (series: number, year?: number, ...more: number[]): Rule => ({ series, year, more })

const groups: [Rule, string][] = [
  [
    rule(1),
    '阿尔法罗密欧 阿巴斯 阿斯顿马丁 标致 DS 东风小康 东风风神 法拉利 菲亚特 捷豹 江铃 路特斯 路虎 雷诺 名爵 哪吒 奇瑞 奇瑞新能源 荣威 萨博 特斯拉 小鹏 雪铁龙',
  ],
  [rule(2), '道奇'],
  [rule(1, undefined, 2), 'JEEP 克莱斯勒 迈凯伦 宝马'],
  [rule(1, undefined, 3), '哈弗 极狐 奔驰 smart 魏派'],
  [rule(1, undefined, 2, 3), '长城'],
  [rule(2, undefined, 3), '迈巴赫'],
  [rule(2, undefined, 5), '江淮'],
  [rule(1, 2), '宾利 长安 长安铃木 福特 观致 理想 马自达 尼桑 斯巴鲁 英菲尼迪 野马 本田'],
  [rule(1, 3), '讴歌'],
  [rule(2, 3), '别克'],
  [rule(1, 2, 3), '爱驰 比亚迪 海马 极星 兰博基尼 领克 MINI 玛莎拉蒂 五菱 威马 沃尔沃 北汽 宝骏'],
  [rule(1, 3, 2), '广汽传祺 雷克萨斯 起亚 现代 雪佛兰'],
  [rule(1, 3, 4), '劳斯莱斯'],
  [rule(2, 3, 4), 'GMC'],
  [rule(2, 3, 1), '三菱'],
  [rule(2, 4, 6), '奥迪 斯柯达 西雅特'],
]
const rules = new Map(groups.flatMap(([rule, brands]) => brands.split(' ').map((brand) => [brand, rule] as const)))

/** Two brands have different levels for each market. */
function ruleFor(brand: string, names: readonly string[]) {
  if (brand === porsche) return rule(2, /^[a-z]$/i.test(names[2] ?? '') ? 4 : 3)
  if (brand === '凯迪拉克') return names[0]?.trim() === 'GMNA' ? rule(2, 3, 4) : rule(1, undefined, 2)
  return rules.get(brand)
}
const porsche = '保时捷'

/** For brands without a rule: finds the levels by their titles. */
function ruleIn(titles: readonly string[]) {
  const placeOf = (title: string) => titles.findIndex((one) => one.endsWith(title)) + 1
  const [series, year] = [placeOf('车系'), placeOf('年款')]
  const others = titles.map((_title, place) => place + 1).filter((place) => place !== series && place !== year)
  return rule(series, year, ...others)
}

/** The series, year and name of a car. `names` are the choices, one of each level. */
export function nameModel(brand: string, names: readonly string[], titles: readonly string[] = []) {
  const found = ruleFor(brand, names) ?? ruleIn(titles)
  const at = (level = 0) => names[level - 1]?.trim() ?? ''
  const series = at(found.series)
  // This brand's years aren't trimmed: they are searched as they are written.
  const year = brand === porsche ? (names[(found.year ?? 0) - 1] ?? '') : at(found.year)
  const modelName = [brand, series, year, ...(found.more ?? []).map(at)].filter(Boolean).join('/')
  return { brand, series, year, modelName }
}
