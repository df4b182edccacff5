/** One of several cars with the same vehicle number. */
export interface Configuration {
  mcid: string
  code?: string
  /** The facts of the car. `places` has the index of those that are used. */
  contentData?: readonly (string | null)[]
}
const places = { 车型: 1, 级别: 3, 年款: 5, 发动机: 6, 变速箱: 7, 设备: 2 } as const

/** The name of the car in the catalogue. */
export const modelOf = ({ contentData }: Configuration) => contentData?.[places.车型]
export const factsOf = ({ code, contentData = [] }: Configuration) => [
  { label: '编码', value: code ?? '' },
  ...Object.entries(places).map(([label, place]) => ({ label, value: contentData[place] ?? '' })),
]
export const titleOf = ({ contentData = [] }: Configuration) =>
  [places.车型, places.年款, places.发动机].flatMap((place) => contentData[place] || []).join('/')
