import type { Page, Route } from 'playwright-core'

/**
 * The stand-in with the habits of an ordinary Java service: it numbers its records with 19 digits, counts the versions of
 * each record and refuses what was made of an old one, lists the oldest first and twenty at most, tells moments in
 * milliseconds, amounts as texts with four decimals and switches as true and false, writes null for an empty list, and
 * says by the status alone that it doesn't know a login.
 */

type Fields = Record<string, any>

const first = '17283940560'
const longIds = (json: string) =>
  json.replace(/("(?!cid")\w*id":)(\d{1,8})(?=[,}])/gi, (_, name, id) => `${name}${first}${id.padStart(8, '0')}`)
const ownIds = (sent: string) => sent.replace(new RegExp(`"?${first}0*(\\d+)"?`, 'g'), '$1')

const inMilliseconds = (json: string) =>
  json.replace(
    /("\w*(?:date|time|At)":)"(\d{4}-\d\d-\d\d)(?: (\d\d:\d\d:\d\d))?"/gi,
    (_, name, day, time = '00:00:00') => `${name}${new Date(`${day}T${time}`).getTime()}`,
  )

const inItsOwnWords = (json: string) =>
  inMilliseconds(json)
    .replace(
      /("\w*(?:price|amount|qty)":)(-?\d+(?:\.\d+)?)(?=[,}])/g,
      (_, name, value) => `${name}"${Number(value).toFixed(4)}"`,
    )
    .replace(/("(?:is|has)\w+":)"?([01])"?(?=[,}])/g, (_, name, value) => name + (value === '1'))
    .replace(/":\[\]/g, '":null')

/** A record and all that it holds. */
const recordsIn = (value: unknown): Fields[] =>
  typeof value === 'object' && value !== null
    ? [...(Array.isArray(value) ? [] : [value]), ...Object.values(value).flatMap(recordsIn)]
    : []

const mostRows = 20

export async function answerOtherwise(page: Page) {
  const versions = new Map<string, number>()
  const versionOf = ({ id }: Fields) => versions.get(String(id)) ?? 1
  /** What it would not take, as a test should see it. */
  const refused: string[] = []

  async function answer(route: Route) {
    const request = route.request()
    const url = new URL(ownIds(request.url()))
    const { host } = url
    // Only browsers find the names below localhost.
    url.hostname = '127.0.0.1'
    const path = url.pathname.replace('/api/', '')
    const text = ownIds(request.postData() ?? '')
    const sent: Fields = text.startsWith('{') ? JSON.parse(text) : {}
    /** Sent whole, and not just by their number. */
    const saved = Object.values(sent).some(Array.isArray)
      ? recordsIn(sent).filter(({ id, docdate, itemcode }) => id && (docdate || itemcode))
      : []
    if (saved.some((record) => record.version !== versionOf(record))) {
      refused.push(path)
      return route.fulfill({ json: { code: -13, msg: '数据已过期', data: null } })
    }
    const asked = { current: url.searchParams.get('current'), size: url.searchParams.get('size'), ...sent }
    const isPage = Number(asked.current) > 0
    if (isPage)
      for (const [name, value] of [
        ['current', '1'],
        ['size', '9999'],
      ] as const)
        url.searchParams.set(name, value)
    const postData = isPage && text ? JSON.stringify({ ...sent, current: 1, size: 9999 }) : text
    const response = await route.fetch({
      url: url.href,
      headers: { ...request.headers(), host },
      ...(text && { postData }),
    })
    if (!response.headers()['content-type']?.includes('json')) return route.fulfill({ response })
    const reply: Fields = await response.json()
    if (reply.code === 40006) return route.fulfill({ status: 401 })
    const rows = isPage && reply.data?.records
    if (rows) {
      const size = Math.min(Number(asked.size), mostRows)
      delete reply.data.pages
      reply.data.total = String(reply.data.total)
      reply.data.records = rows.reverse().slice((Number(asked.current) - 1) * size, Number(asked.current) * size)
    }
    if (reply.code === 0) for (const record of saved) versions.set(String(record.id), versionOf(record) + 1)
    for (const record of recordsIn(reply.data)) if (record.id) record.version = versionOf(record)
    await route.fulfill({ response, body: longIds(inItsOwnWords(JSON.stringify(reply))) })
  }
  await page.route('**/api/**', answer)
  return refused
}
