const picture = (width: number, height: number, drawing: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${drawing}</svg>`,
  )}`

const banner = (name: string, note: string, [from, to]: [string, string]) => ({
  name,
  imgurl: picture(
    720,
    240,
    `<linearGradient id="g"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <path fill="url(#g)" d="M0 0h720v240H0z"/>
    <g fill="none" stroke="#fff" stroke-opacity=".25" stroke-width="26"><circle cx="620" cy="130" r="86"/><circle cx="620" cy="130" r="30"/></g>
    <g fill="#fff" font-family="sans-serif"><text x="48" y="118" font-size="46" font-weight="700">${name}</text>
    <text x="48" y="172" font-size="27">${note}</text></g>`,
  ),
})
export const banners = [
  banner('冬季养护季', '防冻液、蓄电池整箱优惠', ['#0a5cb8', '#37a6f5']),
  banner('刹车系统专场', '刹车片满十副送制动液', ['#c2471d', '#f59b42']),
]

/** A code with a web address. Each number is a row, each of its bits a square. */
const rows =
  'jtzzz a7pkx ejy3h ej9zx el5y5 a748x jvfy7 1yps gh08m 9dtxd s6sz 1xynk 8lfjf pzl9 dayet 6vtoy gfdvg 2ntl jv1az a5ezi ejny0 ekzwc ejak5 a6y14 jw0tf'
const squares = rows
  .split(' ')
  .flatMap((row, y) =>
    [...Number.parseInt(row, 36).toString(2).padStart(25, '0')].flatMap((bit, x) =>
      bit === '1' ? [`M${x} ${y}h1v1h-1z`] : [],
    ),
  )
export const payeeCode = picture(
  300,
  300,
  `<path fill="#fff" d="M0 0h300v300H0z"/><path transform="translate(20 20)scale(10.4)" d="${squares.join('')}"/>`,
)

export const lessonCover = (title: string, about: string) =>
  picture(
    640,
    360,
    `<path fill="#12395e" d="M0 0h640v360H0z"/><circle cx="560" cy="300" r="150" fill="#1b5588"/>
    <g fill="#fff" font-family="sans-serif"><text x="40" y="80" font-size="26" opacity=".8">${about}</text>
    <text x="40" y="140" font-size="44" font-weight="700">${title}</text></g>`,
  )
