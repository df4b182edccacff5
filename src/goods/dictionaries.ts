import type { CallName } from '@/api'
import { chooseRegion, chooseSeveral } from '@/components/choose'
import { joined, parts } from '@/components/form/joined'
import type { FormRow } from '@/components/form/rows'
import type { DictionaryEntry } from '@/records/dictionaries'
import { useStore } from '@/store'

interface Family {
  name: string
  operations: Record<'tree' | 'save' | 'update' | 'remove', CallName>
}
export const families: Family[] = [
  {
    name: '公共资料',
    operations: {
      tree: 'PublicDataTree',
      save: 'publicdataSave',
      update: 'publicdataUpdate',
      remove: 'publicdataDelete',
    },
  },
  {
    name: '客户关系',
    operations: { tree: 'CustomerDataTree', save: 'customerSave', update: 'customerUpdate', remove: 'customerDelete' },
  },
  {
    name: '配件业务',
    operations: {
      tree: 'PartsDataTree',
      save: 'partsbusinessSave',
      update: 'partsbusinessUpdate',
      remove: 'partsbusinessDelete',
    },
  },
  {
    name: '类型资料',
    operations: {
      tree: 'RectypeDataTree',
      save: 'RectypeDataSave',
      update: 'RectypeDataUpdate',
      remove: 'RectypeDataDelete',
    },
  },
]

type Row = FormRow<DictionaryEntry>

const shops: Row = {
  label: '适用门店',
  field: 'comnocode',
  hint: '为空时全部门店适用',
  shows: ({ comnocode }) =>
    parts(comnocode)
      .map((code) => useStore().ShopList.find(({ comno }) => comno === code)?.name ?? code)
      .join(','),
  async pick({ comnocode }) {
    const { ShopList } = useStore()
    const codes = (shops: { comno: string }[]) => shops.map(({ comno }) => comno)
    const chosen = await chooseSeveral('适用门店', ShopList, ({ comno }) => parts(comnocode).includes(comno))
    return chosen && { comnocode: joined(comnocode, codes(ShopList), codes(chosen)) }
  },
}
const contact: Row = { label: '联系人', field: 'linkman' }
const phone: Row = { label: '电话', field: 'phone', kind: 'openTel' }
const region: Row = {
  label: '地址',
  field: 'province',
  shows: ({ province, city, area }) => [province, city, area].join(''),
  pick: () => chooseRegion(),
}

/** The further fields of entries, by dictionary. */
const more: Record<string, Row[]> = {
  支付方式: [
    { label: '挂账', field: 'isarrear', kind: 'yesno' },
    { label: '其他支付', field: 'isotheracctype', kind: 'yesno' },
  ],
  公司抬头: [contact, phone, region, { label: '详细地址', field: 'address', hint: '详细街道地址' }],
  发票类型: [{ label: '税率(%)', field: 'taxrate', kind: 'figure' }],
  银行: [{ label: '银行卡号', field: 'bankcard' }],
  仓库: [
    { label: '仓库管理员', field: 'warehousemanager' },
    phone,
    {
      label: '属性',
      field: 'warehouseattributes',
      kind: {
        ticks: [
          ['废品仓', '0'],
          ['折扣仓', '1'],
        ],
      },
    },
  ],
}
export const rowsOf = (label: string): Row[] => [shops, { label, field: 'name' }, ...(more[label] ?? [])]

/** An entry as it is sent. A warehouse also has a field for each of its ticks. */
export const sentEntry = (label: string, entry: DictionaryEntry) => {
  const ticks = parts(entry.warehouseattributes)
  return {
    ...entry,
    isall: entry.comnocode ? 0 : 1,
    ...(label === '仓库' && { waste: ticks.includes('0'), discount: ticks.includes('1') }),
  }
}

export const newEntry = (pid: DictionaryEntry['pid']): DictionaryEntry => ({
  pid,
  name: '',
  comnocode: '',
  isall: 0,
  indexid: '0',
  isarrear: 0,
  isotheracctype: 0,
  taxrate: '',
  linkman: '',
  phone: '',
  province: '',
  city: '',
  area: '',
  address: '',
  bankcard: '',
  warehousemanager: '',
  warehouseattributes: '',
})
