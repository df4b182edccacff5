import { expect, test } from 'vitest'
import { type Cells, erase, fill, noCells, press, vinOf } from '@/vehicles/vinCells'

const vin = 'LSVAA4180E2000001'
const type = (text: string, cells: Cells = noCells) => [...text].reduce(press, cells)
const at = (cells: Cells, place: number): Cells => ({ ...cells, at: place })

test.each<[name: string, cells: Cells, text: string, at: number]>([
  ['typed in full', type(vin), vin, 16],
  ['the 18th letter replaces the last', type(`${vin}9`), `${vin.slice(0, 16)}9`, 16],
  ['erased once, the last place waits', erase(type(vin)), vin.slice(0, 16), 16],
  ['erased twice', erase(erase(type(vin))), vin.slice(0, 15), 15],
  ['nothing to erase', erase(noCells), '', 0],
  ['a gap in the middle closes up', erase(at(type(vin), 4)), 'LSVA4180E2000001', 4],
  ['and is filled by the next letter', press(erase(at(type(vin), 4)), 'X'), 'LSVAX4180E2000001', 5],
  ['two letters of a full number are corrected', type('XY', at(type(vin), 4)), 'LSVAXY180E2000001', 6],
  ['the end is full, a place before it is not', type('X', at(erase(at(type(vin), 4)), 16)), 'LSVA4180E200000X', 16],
  ['pasted as it is', fill('lsvaa4180e2000001'), 'lsvaa4180e2000001', 16],
  ['read in part', fill('LSV'), 'LSV', 3],
])('%s', (_name, cells, text, place) => {
  expect([vinOf(cells), cells.at]).toEqual([text, place])
})
