import { expect, test } from 'vitest'
import { plainFigure, plainPhone, plainWords } from '@/common/typed'

test.each([
  ['１，２００．５', '1200.5'],
  ['12 ', '12'],
  ['￥-1,200.50元', '-1200.50'],
  ['－３', '-3'],
  ['.5', '.5'],
  ['十二', ''],
  ['', ''],
])('the figure in "%s" is "%s"', (typed, plain) => expect(plainFigure(typed)).toBe(plain))

test.each([
  ['１３９ ００００ １１１１', '13900001111'],
  ['\u202A139-0000-1111\u202C。', '139-0000-1111'],
  ['+86 13900001111', '+8613900001111'],
  ['020－1234567转801', '020-1234567转801'],
  ['13900001111 13900002222', '13900001111 13900002222'],
])('the phone number in "%s" is "%s"', (typed, plain) => expect(plainPhone(typed)).toBe(plain))

test.each([
  ['　ＸＳ２６－01\u200B ', 'XS26-01'],
  ['宏达（深圳） 汽配', '宏达（深圳） 汽配'],
])('who looks for "%s" finds "%s"', (typed, plain) => expect(plainWords(typed)).toBe(plain))
