import { priceFormat2 } from '@/common/money'
import { type Told, textOf } from '@/common/text'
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

/** Cells with their widths, side by side. Full ones never touch, and take up blanks before they run over the edge. */
function rowOf(cells: [text: string | undefined, width: number][]) {
  let row = ''
  let end = 0
  for (const [text = '', width] of cells) {
    const touches = /\S$/.test(row) && /^\S/.test(text)
    end += width
    row = fill(row + (touches ? ' ' : '') + text, end)
  }
  while ($T.strLeng(row) > columns && row.includes('  ')) row = row.replace(/(.*) {2}/, '$1 ')
  return row
}

/** The rows of one kind of goods. Long texts go on below, in their own column. */
function rowsOf({ itemcode, itemname, qty, falseprice, outfalsepriceamount }: PrintedLine, number: number) {
  const cells = [
    cut(textOf(itemcode), 13),
    cut(textOf(itemname), 13),
    ...[qty, falseprice, outfalsepriceamount].map((value) => cut(figure(value), 6)),
  ]
  const height = Math.max(...cells.map((pieces) => pieces.length))
  return Array.from({ length: height }, (_row, place) => {
    const [code, name, count, price, amount] = cells.map((pieces) => pieces[place])
    const start = place ? '   ' : number < 100 ? fill(String(number), 3) : ''
    return rowOf([
      [start, start.length],
      [code, code ? 13 : 12],
      [name && ` ${name}`, name ? 14 : 12],
      [count && ` ${count}`, count ? 7 : 6],
      [price, 6],
      [amount, 0],
    ])
  })
}

/** The commands that print a bill. */
export function receiptOf(bill: PrintedBill) {
  const paper = createNew()
  const print = (text: Told) => {
    paper.setText(textOf(text))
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
