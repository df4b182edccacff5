import { num } from '@/common/figures'
import { blank, type Fields, fittings } from '@/common/worksheet'

/** Turns goods and services into the lines of a repair worksheet, with their amounts. */

function priceFormat(value: unknown = 0, kind: string | number = 'price') {
  if (kind === 'shopprice' && num(value) <= 0) return '即将开售'
  const places = typeof kind === 'number' ? kind : ['shopprice', 'marketprice', 'price'].includes(kind) ? 2 : 0
  return num(value).toFixed(places)
}

/** Service lines; the given records are completed. */
function project(items: Fields[] = []) {
  for (const item of items) {
    const workTime = num(item.quantity) || num(item.workhour) || 1
    const price = priceFormat(item.itemsprice)
    const amount = priceFormat(num(item.itemsprice) * workTime)
    Object.assign(item, {
      ...blank('scale', 'rectyped', 'team', 'mainWorkerName', 'assistWorkerName', 'nextServiceDate'),
      ...blank('salesLeaderName', 'scoreAmount', 'remarks', 'images', 'proponent', 'id'),
      workTime,
      subclass: String(item.subclass) === '1' ? '1' : '0',
      hoursMoney: price,
      originalPrice: price,
      figure: amount,
      timeAmount: amount,
      costPrice: priceFormat(item.costprice || item.costPrice),
      serviceType: item.itemstype,
      isCloud: item.isCloud || '2',
      qt: 1,
      cageItemCode: item.cageItemCode || '',
      cageProjectServiceCode: item.cageProjectServiceCode || '',
      vipPt: true,
      originalMemberPrice: item.memberprice,
      isAdd: false,
      itemShow: false,
      checked: false,
    })
  }
  return items
}

/** Service lines of a new package. */
const itemPackageProject = (items: Fields[] = []) =>
  items.map((item) => ({
    comno: item.comno,
    jobName: item.itemsname,
    jobCode: item.itemsnumber,
    jobType: item.itemstype || '',
    itemsPrice: item.itemsprice || 0,
    workHour: item.workhour || 0,
    serviceCount: num(item.servicecount) || item.qt || 0,
    useCount: 0,
    costprice: item.costprice || 0,
    standardPrice: priceFormat(item.platformprice),
    consumePrice: priceFormat(item.platformprice),
  }))

const attributes = [1, 2, 3, 4, 5, 6, 7, 8].map((place) => `attribute${place}`)
const packageFields = [...attributes, 'userdefcode', 'fcode', 'groupno', 'unit', 'englishname', 'attributecode']

/** Part lines of a new package, from worksheet lines. */
const itemPackageFittings = (parts: Fields[] = []) =>
  parts.map((part) => ({
    ...Object.fromEntries(packageFields.map((field) => [field, part[field]])),
    itemcode: part.itemcode || '',
    itemname: part.itemname || '',
    standardPrice: part.price,
    consumePrice: part.figure || 0,
    costprice: part.costprice || 0,
    limitNumber: part.item?.qty || 1,
    useoutqty: 0,
  }))

export const $count = { project, fittings, itemPackageProject, itemPackageFittings, priceFormat }
