import { priceFormat2 } from '@/common/money'
import type { Told } from '@/common/text'
import { $T } from '@/common/tool'
import type { PrintedBill, PrintedLine } from '@/records/printing'
import { createNew } from './commands'

const header = '   编码          名称          数量  单价  金额'
/** What the paper holds; a Chinese character takes two. */
const columns = 48

/** 2.000 becomes 2, and nothing becomes 0. */
const figure = (value: Told) => String(Number(Number(value).toPrecision(14)) || 0)
const fill = (text: string, width: number) => text + ' '.repeat(Math.max(width - $T.strLeng(text), 0))

/** Cuts a text into pieces that fit a column. */
function cut(text: string, width: number) {
  const pieces: string[] = []
  for (const char of text) {
    const piece = pieces.at(-1)
    if (piece !== undefined && $T.strLeng(piece + char) <= width) pieces[pieces.length - 1] = piece + char
    else pieces.push(char)
  }
  return pieces
}

/** A figure in its column, and never touching the next one. */
const figureCell = (text = '', next = '') => fill(text, text && next ? Math.max(text.length + 1, 6) : 6)

/** Figures that fill their columns would run over the edge: they move up into the blanks before them. */
function squeeze(row: string) {
  let fitting = row
  while ($T.strLeng(fitting) > columns && fitting.includes('  ')) fitting = fitting.replace(/(.*) {2}/, '$1 ')
  return fitting
}

/** The rows of one kind of goods. Long texts go on below, in their own column. */
function rowsOf({ itemcode, itemname, qty, falseprice, outfalsepriceamount }: PrintedLine, number: number) {
  const cells = [
    cut(itemcode ?? '', 13),
    cut(itemname ?? '', 13),
    ...[qty, falseprice, outfalsepriceamount].map((value) => cut(figure(value), 6)),
  ]
  const height = Math.max(...cells.map((pieces) => pieces.length))
  return Array.from({ length: height }, (_row, place) => {
    const [code, name, count, price, amount = ''] = cells.map((pieces) => pieces[place])
    const parts = [
      place ? '   ' : number < 100 ? fill(String(number), 3) : '',
      code ? fill(code, 13) : fill('', 12),
      name ? ` ${fill(name, 13)}` : fill('', 12),
      count ? ` ${figureCell(count, price)}` : fill('', 6),
      figureCell(price, amount),
      amount,
    ]
    return squeeze(parts.join(''))
  })
}

/** The commands that print a bill. */
export function receiptOf(bill: PrintedBill) {
  const paper = createNew()
  const print = (text?: string) => {
    paper.setText(text ?? '')
    paper.setPrint()
  }
  paper.init()
  paper.bold(0)
  paper.setFontSize(0)
  paper.setSelectJustification(1)
  paper.rowSpace(100)
  print(bill.title)
  paper.rowSpace(80)
  print(bill.name)

  paper.setSelectJustification(0)
  paper.rowSpace(60)
  print(`客户：${bill.customername ?? ''}`)
  print(`单号：${bill.poutcode ?? ''}`)
  paper.setText(`时间：${bill.docdate ?? ''}`)
  paper.setPrintAndFeed(80)

  paper.rowSpace(80)
  print(header)
  paper.rowSpace(0)
  for (const [place, line] of (bill.second ?? []).entries()) {
    const rows = rowsOf(line, place + 1)
    for (const row of rows.slice(0, -1)) print(row)
    paper.setText(rows.at(-1) ?? '')
    paper.setPrintAndFeed(80)
  }
  paper.setPrintAndFeed(80)

  paper.rowSpace(80)
  paper.setText(`数量：${figure(bill.totalqty)}`)
  paper.setAbsolutePrintPosition(280)
  print(`合计：${priceFormat2(bill.totalsumfalseamount)}`)
  print(`实收：${priceFormat2(bill.receivablefalseamount)}`)
  print(`开单：${bill.operatorname ?? ''}`)
  if (bill.remark) print(bill.remark)
  print(`电话：${bill.contactTelephone ?? ''}`)
  print(`地址：${bill.address ?? ''}`)
  paper.setPrintAndFeedRow(3)
  return paper.getData()
}
