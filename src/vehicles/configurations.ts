/** One of the cars that a number may mean. */
export interface Configuration {
  mcid: string
  code?: string
  /** Texts at fixed places; those of no use here lie between them. */
  contentData?: readonly (string | null)[]
}
const places = { 车型: 1, 级别: 3, 年款: 5, 发动机: 6, 变速箱: 7, 设备: 2 } as const

/** What the catalogue calls the car. */
export const modelOf = ({ contentData }: Configuration) => contentData?.[places.车型]
export const factsOf = ({ code, contentData = [] }: Configuration) => [
  { label: '编码', value: code ?? '' },
  ...Object.entries(places).map(([label, place]) => ({ label, value: contentData[place] ?? '' })),
]
export const titleOf = ({ contentData = [] }: Configuration) =>
  [places.车型, places.年款, places.发动机].flatMap((place) => contentData[place] || []).join('/')
