import { $u, type CallName, type Paged } from '@/api'
import { regionOf, regionRow } from '@/components/address'
import { askAct } from '@/components/askAct'
import type { Field, FormRow } from '@/components/form/rows'
import type { ChooserConfig } from '@/lists/Chooser.vue'
import type { FormPageConfig } from '@/lists/FormPage.vue'
import type { Step } from '@/lists/steps'

/** Small records of one's own, such as addresses: a list to choose from, and a form for one of them. */
export interface Book<R extends { id?: number }> {
  name: string
  list: CallName
  save: CallName
  update: CallName
  remove: CallName
  /** What deletes is sent; it names the record by its `id`. */
  removes?: (id?: number) => object
  rows: FormPageConfig<R>['rows']
  /** What is saved, where it isn't what was entered. */
  sends?: (record: R) => object
  blank: () => R
}

/** All records of a book; nothing when they could not be had. */
export async function readBook<R extends object>(list: CallName) {
  const reply = await $u.run<Paged<R> | R[] | null>(list)
  return reply && (Array.isArray(reply.data) ? reply.data : (reply.data?.records ?? []))
}

/** The form: the stored record keeps what is not shown of it. */
export function bookForm<R extends { id?: number }>(book: Book<R>, known?: R): FormPageConfig<R> {
  const { name, save, update, remove, removes = (id) => ({ ids: [id] }), rows, sends, blank } = book
  const fields = Object.keys(blank()) as Field<R>[]
  /** A first save without an answer may have worked. */
  async function isStored(sent: object) {
    const records = await readBook<R>(book.list)
    return records?.some((one) =>
      fields.every((field) => String(one[field] ?? '') === String((sent as R)[field] ?? '')),
    )
  }
  const removal: Step<R> = {
    name: '删除',
    way: 'end',
    may: () => askAct(`！是否要删除${name}`),
    operation: remove,
    sends: ({ id }) => removes(id),
  }
  return {
    title: `${known ? '编辑' : '新增'}${name}`,
    record: () => ({ ...blank(), ...known }),
    rows,
    steps: known
      ? [removal, { name: '保存', operation: update, sends }]
      : [{ name: '提交', operation: save, sends, isDone: isStored }],
  }
}

// ---- delivery addresses ----

interface Delivery {
  id?: number
  name: string
  phone: string
  province: string
  city: string
  county: string
  address: string
}
const regionFields = ({ province, city, county }: Delivery) => ({ province, city, area: county })

export function addressRows<A extends Delivery>(usual: Field<A>, ...more: FormRow<A>[]): FormRow<A>[] {
  const rows: FormRow<Delivery>[] = [
    { label: '联系人', field: 'name', needed: '请填写联系人', hint: '请填写联系人名称' },
    { label: '手机号码', field: 'phone', needed: '请填写联系号码', kind: 'openTel', hint: '请填写手机号码' },
    {
      label: '省市区',
      field: 'county',
      needed: '请选择省市区',
      hint: '请选择省市区',
      shows: (address) => regionOf(regionFields(address)),
      async pick() {
        const chosen = await regionRow.pick()
        return chosen && { province: chosen.province, city: chosen.city, county: chosen.area }
      },
    },
    { label: '详细地址', field: 'address', kind: 'note', needed: '请填写详细地址', hint: '请填写详细地址' },
  ]
  return [...(rows as unknown as FormRow<A>[]), ...more, { label: '设为默认', field: usual, kind: 'switch' }]
}

export const addressChooser = <A extends Delivery>(
  { list, update }: Book<A>,
  form: NonNullable<ChooserConfig<A>['form']>['page'],
  usual: Field<A>,
): ChooserConfig<A> => ({
  title: '我的收货地址',
  operation: list,
  key: 'id',
  size: 100,
  above: (row) => regionOf(regionFields(row)),
  lines: ({ address, name, phone }) => [address, `${name} ${phone}`],
  form: { page: form, query: (content) => ({ content }), name: '添加收货地址' },
  usual: { field: usual, update },
})
