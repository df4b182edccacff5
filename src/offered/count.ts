import { num } from '@/common/figures'

/** Turns goods and services into the lines of a repair worksheet, with their amounts. */

type Fields = Record<string, any>

interface MemberCard {
  memberid?: string
  /** "0" gives `consumediscount` on everything, otherwise the rules below apply. */
  consumetype?: string | number
  consumediscount?: string | number
  /** Discounts by class of goods; kind "2" sells at the member price instead. */
  consumepartsitems?: { attributetype: string; discounts?: string | number; consumediscount?: string | number }[]
}

/** Fields that the worksheet's editor fills later. */
const blank = (...keys: string[]): Fields => Object.fromEntries(keys.map((key) => [key, '']))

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

/** What a member pays for a part: another price, or a discount in percent. */
function memberTerms(part: Fields, member?: MemberCard | null) {
  const terms: { price: unknown; scale: string | number } = { price: part.price, scale: '' }
  if (!member?.memberid) return terms
  if (String(member.consumetype) === '0') return { ...terms, scale: member.consumediscount ?? '' }
  let hasMemberPrice = false
  for (const rule of member.consumepartsitems ?? []) {
    if (rule.attributetype !== part.attribute5 && rule.attributetype !== '其他') continue
    if (String(rule.discounts) !== '2') terms.scale = rule.consumediscount ?? ''
    else if (num(part.refprice3)) {
      terms.price = part.refprice3
      hasMemberPrice = true
    }
  }
  return hasMemberPrice ? { ...terms, scale: '' } : terms
}

/** Part lines, at the price of the member's card; the given records are completed. */
function fittings(parts: Fields[] = [], member?: MemberCard | null) {
  for (const part of parts) {
    const { price, scale } = memberTerms(part, member)
    const inStock = Math.min(Math.max(num(part.stockqty), 0), 1)
    const qty = num(part.quantity) || num(part.itemQty) || inStock || 1
    const name = part.itemname || part.itemsName
    Object.assign(part, {
      ...blank('originalFactoryPrice', 'vicePlantPrice', 'otherPrice', 'foursPrice', 'quality', 'images'),
      ...blank('rectyped', 'explain', 'mainWorkerName', 'team', 'id'),
      qty,
      item: { qty },
      price,
      scale,
      figure: num(price) * (1 - num(scale) / 100) * qty,
      itemname: name,
      itemName: name,
      itemCode: part.itemcode,
      attributeCode: part.attributecode ?? '',
      userdefCode: part.userdefcode ?? '',
      fCode: part.fcode ?? '',
      groupNo: part.groupno ?? '',
      stockId: part.stockid ?? '',
      supplierCode: part.suppliercode ?? '',
      supplierName: part.suppliername ?? '',
      noTaxCostPrice: part.notaxcostprice ?? '',
      stockSalesQty: part.salesqty ?? '',
      cageItemCode: part.cageItemCode ?? '',
      cageProjectServiceCode: part.serviceCode ?? '',
      jobType: part.jobType ?? '',
      balanceOutQty: part.balanceoutqty ?? 0,
      curBalanceCount: part.balanceoutqty ?? 0,
      canOutQty: part.limitNumber ?? 0,
      useOutQty: part.useoutqty ?? 0,
      priceItem: price,
      originalPrice: price,
      originalMemberPrice: part.refprice3,
      brandPrice: price ? num(price) : '',
      fileList: [],
      checked: false,
      vipShow: '1',
      tuijian: ['yuanchang', 'pinpai', 'fuchang', 'qita'].map((origin) => ({ name: origin })),
    })
  }
  return parts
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
