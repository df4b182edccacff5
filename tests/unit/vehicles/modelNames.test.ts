import { expect, test } from 'vitest'
import { nameModel } from '@/vehicles/modelNames'

test.each([
  ['奥迪', ['进口', ' A4 ', 'B9', '2021', '2.0T', '豪华'], 'A4', '2021', '奥迪/A4/2021/豪华'],
  ['捷豹', ['XF', '2.0T'], 'XF', '', '捷豹/XF'],
  ['三菱', ['国产', '欧蓝德', '2019'], '欧蓝德', '2019', '三菱/欧蓝德/2019/国产'],
  ['保时捷', ['进口', '911', 'G', ' 2019'], '911', ' 2019', '保时捷/911/ 2019'],
  ['保时捷', ['进口', '911', '2020', '豪华'], '911', '2020', '保时捷/911/2020'],
  ['凯迪拉克', [' GMNA ', 'CT5', '2021', '豪华'], 'CT5', '2021', '凯迪拉克/CT5/2021/豪华'],
  ['凯迪拉克', ['SRX', '3.0L'], 'SRX', '', '凯迪拉克/SRX/3.0L'],
  // Where a chain ends early, the name does, too.
  ['奥迪', ['进口', 'A4'], 'A4', '', '奥迪/A4'],
  ['云岭', [], '', '', '云岭'],
])('%s by %j', (brand, names, series, year, modelName) => {
  expect(nameModel(brand, names)).toEqual({ brand, series, year, modelName })
})

test('a brand that is new is named by what its levels are called', () => {
  const titles = ['选择市场', '选择车系', '选择年款', '选择车型']
  expect(nameModel('云岭', ['国产', 'L5', '2021', '豪华'], titles)).toEqual({
    ...{ brand: '云岭', series: 'L5', year: '2021', modelName: '云岭/L5/2021/国产/豪华' },
  })
})
