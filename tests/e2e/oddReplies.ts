/**
 * Lets the app read replies as other backends write them: of each record a third of the fields is null, a third has
 * numbers as texts or texts as numbers. With the next record it's another third. Goods cost so much that whatever the
 * app makes of it shows. Runs in the browser, before the app.
 */
export function makeRepliesOdd() {
  /** What the app starts with, and what tells records and their states apart, is there with every backend. */
  const isTidy = /login|token|menu|authority|parameter|company\/shop|findlist|userdefault/i
  const isKey = /code$|^id$|^cid$|comno|status|state|approval|type$|token/i
  const turn = (value: unknown) => {
    if (typeof value === 'number') return String(value)
    return typeof value === 'string' && /^-?(0|[1-9]\d{0,11})(\.\d+)?$/.test(value) ? Number(value) : value
  }
  const odd = (value: unknown, shift: number): unknown => {
    if (Array.isArray(value)) return value.map((one, place) => odd(one, shift + place))
    if (!value || typeof value !== 'object') return value
    return Object.fromEntries(
      Object.entries(value).map(([name, part], place) => {
        if (typeof part === 'number' && /cost/i.test(name)) return [name, 4e9 + 0.5]
        const kind = isKey.test(name) ? 1 : (place + shift) % 3
        if (kind === 0) return [name, null]
        return [name, typeof part === 'object' ? odd(part, shift) : kind === 1 ? turn(part) : part]
      }),
    )
  }
  const ask = window.fetch
  window.fetch = async (address, options) => {
    const reply = await ask(address, options)
    const url = String(address instanceof Request ? address.url : address)
    if (!reply.headers.get('content-type')?.includes('json') || !/\/(api|gateway)\//.test(url) || isTidy.test(url))
      return reply
    const { data, ...rest } = await reply.json()
    const { records, ...page } = data ?? {}
    // Paging itself stays as it is.
    const body = {
      ...rest,
      data: Array.isArray(records) ? { ...page, records: odd(records, 0) } : odd(data, url.length),
    }
    return new Response(JSON.stringify(body), { status: reply.status, headers: reply.headers })
  }
}
