import type { OperationName } from '../src/api/operations.ts'
import type { World } from './world.ts'

export type Params = Record<string, any>

export interface Session {
  usercode: string
  /** The shop that the user works in. */
  comno: string
}
/** A session that a token stands for. */
export interface Login extends Session {
  /** In milliseconds, as `Date.now()` counts. */
  until: number
}
export interface Call {
  world: World
  session: Session
  /** Where the stand-in can be reached, for addresses of pictures. */
  origin: string
}

/** Gives the reply's `data`, or an answer with more to it. What can't be done is refused. */
export type Handler = (params: Params, call: Call) => unknown
export type Handlers = Partial<Record<OperationName, Handler>>

export class Answer {
  constructor(
    readonly data: unknown,
    readonly extra: unknown,
  ) {}
}
export class Refusal extends Error {
  constructor(
    readonly msg: string,
    readonly code = -13,
  ) {
    super(msg)
  }
}
export function refuse(msg: string, code?: number): never {
  throw new Refusal(msg, code)
}

/** The record that was sent, without the shop and company that go with every call. */
export const recordOf = ({ comno, shopCode, cid, ...record }: Params): Params => record

const numberOf = (value: unknown, otherwise: number) => Math.max(1, Number(value) || otherwise)

/** One page of the rows. */
export function paged<Row>(rows: Row[], { current, count, size }: Params) {
  const page = numberOf(current ?? count, 1)
  const length = numberOf(size, 20)
  return {
    records: rows.slice((page - 1) * length, page * length),
    total: rows.length,
    pages: Math.ceil(rows.length / length),
    current: page,
    size: length,
  }
}

export const isGiven = (value: unknown) => value !== undefined && value !== null && value !== '' && value !== 'null'
/** True when one of the record's fields holds the text; an empty text fits all. */
export function fits(record: Params, text: unknown, fields: string[]) {
  if (!isGiven(text)) return true
  const wanted = String(text).trim().toLowerCase()
  return fields.some((field) =>
    String(record[field] ?? '')
      .toLowerCase()
      .includes(wanted),
  )
}
