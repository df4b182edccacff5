import { $u, type Asks, type CallName, type CallOptions, type Paged } from '.'
import type { AnswerOf } from './request'

/** A row of what a list answers. */
export type RowOf<Name, Row = any> =
  NonNullable<AnswerOf<Name, Row[]>['data']> extends infer Data
    ? Data extends (infer One)[]
      ? One
      : Data extends Paged<infer One>
        ? One
        : unknown
    : never

/** The operations that list such rows, among those with a known answer. */
export type Listing<Row> = { [Name in CallName]: RowOf<Name, Row> extends Row ? Name : never }[CallName]

interface Reading<Row> extends CallOptions {
  /** Stops reading once there is such a row. */
  until?: (row: Row) => boolean
}

/** So many pages are read at once. */
const abreast = 6

/** Some lists come as plain rows, and empty ones may be null. */
const pageOf = (data?: Paged<any> | any[] | null): { records: any[]; total?: number } =>
  Array.isArray(data) ? { records: data } : { ...data, records: data?.records ?? [] }

/**
 * All rows of a list, page by page. Needed to find a record by its code: backends search for texts that contain it, and
 * the record may stand behind hundreds of others. A page that fails is asked for once more; undefined when it fails
 * again.
 */
export function everyRow<Row extends object = any, Name extends CallName = CallName>(
  name: Name,
  params?: Asks<Name>,
  reading?: Reading<RowOf<Name, Row>>,
): Promise<RowOf<Name, Row>[] | undefined>
export async function everyRow(
  name: CallName,
  params: object = {},
  { until, ...options }: Reading<any> = {},
): Promise<any[] | undefined> {
  const { size = 99 } = params as { size?: number }
  const ask = (current: number, more?: CallOptions) =>
    $u.run<Paged<any> | any[] | null>(name, { ...params, current, size }, { ...options, ...more })
  const askAgain = async (current: number) => (await ask(current, { quiet: true })) ?? ask(current)

  const first = await ask(1)
  if (!first) return undefined
  const { records, total } = pageOf(first.data)
  const rows = [...records]
  if (!Number(total)) {
    // Without a total, another page may follow a full one. Some lists come whole with every page: then nothing is new.
    const begins = JSON.stringify(records[0])
    for (let page = 2, last = records; last.length === size && !(until && last.some(until)); page++) {
      const reply = await askAgain(page)
      if (!reply) return undefined
      last = pageOf(reply.data).records
      if (JSON.stringify(last[0]) === begins) break
      rows.push(...last)
    }
    return rows
  }
  // Some backends give fewer rows a page than they are asked for.
  const pages = Math.ceil(Number(total) / (records.length || size))
  for (let read = 1; read < pages && !(until && rows.some(until)); read += abreast) {
    const numbers = Array.from({ length: Math.min(abreast, pages - read) }, (_, place) => read + 1 + place)
    for (const reply of await Promise.all(numbers.map(askAgain))) {
      if (!reply) return undefined
      rows.push(...pageOf(reply.data).records)
    }
  }
  return rows
}

/** The first row for which `isMeant` is true, on whatever page. */
export const findRow = async <Row extends object = any, Name extends CallName = CallName>(
  name: Name,
  params: Asks<Name>,
  isMeant: (row: RowOf<Name, Row>) => boolean,
) => (await everyRow<Row, Name>(name, params, { until: isMeant }))?.find(isMeant)
