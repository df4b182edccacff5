import { everyRow } from '@/api/everyRow'
import { chooseRegion, chooseSeveral, chooseTime } from '@/components/choose'
import { joined, parts } from '@/components/form/joined'
import type { FormRow } from '@/components/form/rows'
import type { ShopRecord } from '@/records/shops'

/** The rows of a shop's form, tab by tab. */
type Row = FormRow<ShopRecord>

/** A phone number of a shop. All users may see it. */
const phone = (label: string, field: Row['field']): Row => ({ label, field, kind: 'openTel' })

async function chooseBrands({ brand }: ShopRecord) {
  let brands: { name: string }[] | undefined
  async function read() {
    brands = await everyRow('servicesFindList', { size: 999 })
    return brands
  }
  const chosen = await chooseSeveral('品牌', read, ({ name }) => parts(brand).includes(name), '输入品牌搜索')
  const names = (list: { name: string }[] = []) => list.map(({ name }) => name)
  return chosen && { brand: joined(brand, names(brands), names(chosen)) }
}

export const basics: Row[] = [
  { label: '商户名称', field: 'companyName', fixed: true },
  { label: '门店名称', field: 'name' },
  { label: '简称', field: 'shortName' },
  { label: '店号', field: 'comno', fixed: true },
  {
    label: '省市区',
    field: 'province',
    marked: true,
    shows: ({ province, city, area }) => [province, city, area].join(''),
    pick: () => chooseRegion(),
  },
  { label: '详细地址', field: 'address', marked: true },
  { label: '独立核算', field: 'independentSettlement', kind: 'yesno' },
  { label: '联系人', field: 'contactPerson' },
  phone('联系电话', 'contactTelephone'),
  phone('手机', 'contactMobile'),
  phone('二手车', 'usedCarTelephone'),
  phone('整车销售', 'wholeCarTelephone'),
  phone('售后电话', 'serviceTelephone'),
  phone('保险电话', 'insureTelephone'),
  phone('配件电话', 'partTelephone'),
  { label: '品牌', field: 'brand', pick: chooseBrands },
  { label: 'LOGO', field: 'logo', kind: { pictures: { max: 1, keeps: 'imgurl' } } },
  { label: '备注', field: 'remark' },
]

const time = (label: string, field: 'startbusiness' | 'endbusiness'): Row => ({
  label,
  field,
  async pick(shop) {
    const chosen = await chooseTime(shop[field], label)
    return chosen ? { [field]: chosen } : undefined
  },
})
const tags = ['汽车美容', '快修保养', '汽车维修', '车险车务', '钣金喷漆', '自助洗车']

export const display: Row[] = [
  {
    label: '门店介绍',
    field: 'introduce',
    kind: 'note',
    hint: '请输入门店介绍 如：门店资质、成立时间、门店特点等',
  },
  {
    label: '门店图片',
    field: 'picture',
    kind: { pictures: { max: 5, keeps: 'imgurl' } },
    note: '建议尺寸900*400，最多5张，单个图片不超过5M。',
  },
  { label: '营业时间', field: 'businessHours' },
  time('开始营业', 'startbusiness'),
  time('结束营业', 'endbusiness'),
  { label: '排序', field: 'wechatOrder' },
  { label: '评分', field: 'wechatScore' },
  { label: '微信展示', field: 'wechatIsShow', kind: 'switch' },
  { label: '标签信息', field: 'labelInfo', kind: { ticks: tags.map((tag) => [tag, tag] as const) } },
]

const coordinate = (label: string, field: 'latitude' | 'longitude', most: number): Row => ({
  label,
  field,
  kind: 'figure',
  wrong: ({ [field]: value }) => (Math.abs(Number(value)) > most ? `${label}不正确` : ''),
})
export const position: Row[] = [coordinate('经度', 'longitude', 180), coordinate('纬度', 'latitude', 90)]
