import { type Call, refuse } from '../call.ts'
import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument } from '../engine.ts'
import { expectGoods, moveBack, moveGoods, takeOut } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'
import { num, sum } from '../trade.ts'

const pieces = ({ unittotalqty, mateqty }: Params) => num(unittotalqty) * (num(mateqty) || 1)
const leaving = ({ movewareds }: Params) => movewareds.map((line: Params) => ({ ...line, qty: -pieces(line) }))
const arriving = ({ movewareds }: Params) =>
  movewareds.map((line: Params) => ({
    ...line,
    location: line.tolocation,
    locationcode: line.tolocationcode,
    bin: line.tobin,
    qty: pieces(line),
    worth: pieces(line) * num(line.costprice),
  }))

function sendOff(call: Call, bill: Params) {
  moveGoods(call, bill, leaving(bill))
  expectGoods(call, bill, arriving(bill), 1)
  approve(call, bill)
}

/** Goods leave with the check of one side, and lie on their new shelf with that of the other. Bins need only one. */
const stockMoves: StoredDocument = {
  name: '移库单',
  code: 'P0608',
  number: ['pmovestockcode', 'YW'],
  lines: 'movewareds',
  operations: {
    save: 'movewaremSave2',
    update: 'movewaremUpdate2',
    load: 'movewaremDetail2',
    list: 'movewaremPage',
  },
  steps: {
    movewaremOutcheck: { from: [0], to: 1, takes: ['remarks'], does: sendOff },
    movestockAudit: { from: [0], to: 1, takes: ['remarks'], does: sendOff },
    movewaremOutuncheck: {
      from: [1],
      to: 0,
      takes: ['remarks'],
      does(call, bill) {
        expectGoods(call, bill, arriving(bill), -1)
        moveBack(call, bill)
      },
    },
    movewaremIncheck: {
      from: [1],
      to: 3,
      does(call, bill) {
        expectGoods(call, bill, arriving(bill), -1)
        moveGoods(call, bill, arriving(bill))
      },
    },
    movewaremInuncheck: {
      from: [3],
      to: 1,
      does(call, bill) {
        takeOut(call, bill)
        expectGoods(call, bill, arriving(bill), 1)
      },
    },
    movewaremInRefuse: {
      from: [1],
      to: -2,
      does(call, bill) {
        expectGoods(call, bill, arriving(bill), -1)
        moveBack(call, bill)
      },
    },
    movewaremBincheck: {
      from: [0],
      to: 3,
      takes: ['remarks'],
      does(call, bill) {
        moveGoods(call, bill, [...leaving(bill), ...arriving(bill)])
        approve(call, bill)
      },
    },
    movewaremBinuncheck: { from: [3], to: 0, takes: ['remarks'], does: moveBack },
    movewaremDelete: { from: [0], to: -1 },
  },
  search: ['pmovestockcode'],
  complete(lines) {
    checkGoods(lines)
    for (const line of lines) {
      if (pieces(line) <= 0) refuse(`${line.itemname}的数量不正确`)
      if (line.tolocation === line.location && line.tobin === line.bin) refuse(`${line.itemname}的目标仓位与源仓位相同`)
    }
    return {
      totalqty: sum(lines, pieces),
      totalcostamount: sum(lines, (line) => pieces(line) * num(line.costprice)),
    }
  },
}
export const documents = [stockMoves]

export function seed(past: Past) {
  /** Where the goods after these lie. */
  function nextBin({ comno }: Params, line: Params) {
    const shelves = past.firm.stock.filter((row) => row.comno === comno && row.locationcode === line.locationcode)
    const place = shelves.findIndex(({ itemcode }) => itemcode === line.itemcode)
    return [...shelves.slice(place), ...shelves].find(({ bin }) => bin !== line.bin)?.bin
  }
  for (const call of past.calls(6)) {
    const lines = past.lines(call, 3).map((line) => ({
      ...line,
      tolocation: line.location,
      tolocationcode: line.locationcode,
      tobin: nextBin(call.session, line),
    }))
    const bill = create(stockMoves, { movetype: 2, remarks: '整理仓位', movewareds: lines }, call)
    past.proceed(stockMoves, bill, call, 'movewaremOutcheck', 'movewaremIncheck')
  }
}
