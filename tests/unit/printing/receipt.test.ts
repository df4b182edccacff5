import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import BillSheet from '@/printing/BillSheet.vue'
import { encodeGb18030 } from '@/printing/gb18030'
import { linesOf, readPaper } from '@/printing/paper'
import { receiptOf } from '@/printing/receipt'
import type { PrintedBill } from '@/records/printing'

const draw = (bill: PrintedBill, functioncode?: string) => linesOf(readPaper(receiptOf(bill, functioncode)))

test('every character comes back from its code', () => {
  const all = Array.from({ length: 0x10ffff - 0x80 }, (_one, place) => place + 0x80)
    .filter((code) => code < 0xd800 || code > 0xf8ff)
    .filter((code) => code < 0x10000 || code % 997 === 0)
    .map((code) => String.fromCodePoint(code))
  const decoder = new TextDecoder('gb18030')
  const wrong = all.filter((char) => decoder.decode(new Uint8Array(encodeGb18030(char))) !== char)
  expect(wrong).toEqual([])
})

test('a receipt has the columns that its header names', () => {
  const paper = draw({
    title: '禾川汽配有限公司',
    name: '出库单',
    customername: '永顺汽修厂',
    poutcode: 'XS26050100012',
    docdate: '2026-05-01 10:20:30',
    second: [
      { itemcode: 'HC00113', itemname: '机油滤清器', qty: '2.000', falseprice: '12.50', outfalsepriceamount: 25 },
      { itemcode: 'HC00114', itemname: '火花塞', qty: 3, falseprice: 166.66666666666666, outfalsepriceamount: 500 },
    ],
    totalqty: '2.000',
    totalsumfalseamount: 25,
    receivablefalseamount: '12.345',
    operatorname: '林可',
    remark: '当面点清\n谢谢\x1b@',
    contactTelephone: '13800138001',
    address: '永泰汽配城A区12号',
  })
  expect(paper).toEqual([
    '                禾川汽配有限公司',
    '                     出库单',
    '客户：永顺汽修厂',
    '单号：XS26050100012',
    '时间：2026-05-01 10:20:30',
    '   编码         名称          数量  单价   金额',
    '1  HC00113      机油滤清器    2     12.5   25',
    '2  HC00114      火花塞        3     166.67 500',
    '数量：2                合计：25.00',
    '实收：12.35',
    '开单：林可',
    '当面点清 谢谢 @',
    '电话：13800138001',
    '地址：永泰汽配城A区12号',
  ])
})

test('what was bought is owed to a supplier', () => {
  const paper = draw({ customername: '禾川机油总代理', receivablefalseamount: 25 }, 'P0201')
  expect(paper).toEqual(expect.arrayContaining(['供应商：禾川机油总代理', '应付：25.00']))
})

test('what is missing leaves its place empty', () => {
  expect(draw({ second: [{}], remark: '' })).toEqual([
    '客户：',
    '单号：',
    '时间：',
    '   编码          名称          数量  单价  金额',
    '1                              0',
    '数量：0                合计：',
    '实收：',
    '开单：',
    '电话：',
    '地址：',
  ])
})

test.each([
  {
    what: 'long texts go on below',
    line: {
      itemcode: '04465-0K240-XYZ',
      itemname: '前刹车片陶瓷（云岭）',
      qty: 1,
      falseprice: 80,
      outfalsepriceamount: 80,
    },
    rows: ['1  04465-0K240-X 前刹车片陶瓷  1     80    80', '   YZ            （云岭）'],
  },
  {
    what: 'figures are never cut',
    line: {
      itemcode: 'HC00113',
      itemname: '前刹车片陶瓷',
      qty: 1000,
      falseprice: 1234.56,
      outfalsepriceamount: 1234560,
    },
    rows: ['1  HC00113   前刹车片陶瓷  1000  1234.56 1234560'],
  },
])('$what', ({ line, rows }) => {
  const paper = draw({ second: [line] })
  expect(paper.slice(4, -5)).toEqual(rows)
})

test('columns stay in line, whatever stands or lacks in them', () => {
  const lines = Array.from({ length: 101 }, () => ({ itemcode: 'A', itemname: '机油', qty: 2, falseprice: 128.75 }))
  const rows = draw({ second: [{ outfalsepriceamount: 25750.5 }, ...lines] }).slice(3, -5)
  expect([rows[0], rows[1], rows[2], rows[100], rows[102]]).toEqual([
    '   编码       名称          数量  单价   金额',
    '1                           0            25750.5',
    '2  A          机油          2     128.75',
    '   A          机油          2     128.75',
    '   A          机油          2     128.75',
  ])
})

test.each([
  ['P0401', 921.98, 913.54, '优惠：-8.44应收：913.54'],
  ['P0401', '25.0000', 25, '应收：25.00'],
  ['P0501', -100, -75, '优惠：25.00应收：-75.00'],
  ['P0201', 100, 122, '运费、优惠：22.00应付：122.00'],
])('a sheet for %s with goods for %s says why %s is due', (functioncode, totalsumfalseamount, due, said) => {
  const bill = { totalsumfalseamount, receivablefalseamount: due }
  const sheet = mount(BillSheet, { props: { bill, functioncode } })
  expect(sheet.findAll('p')[1]!.text()).toBe(said)
})
