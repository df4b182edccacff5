import { is } from '@/common/text'
import { choose } from '@/components/choose'
import type { Field, FormRow } from '@/components/form/rows'
import type { InvoiceTitle } from '@/records/procurement'

export const invoiceKinds = ['普通发票', '增值税专用发票'] as const
export const titleKinds = ['个人', '公司'] as const
type Place = 0 | 1

/** The changes with another kind: only companies get a value-added tax invoice. */
export const ofKind = (types: Place): Partial<InvoiceTitle> => (types ? { types, taxType: 1 } : { types })
/** The changes with another owner: a person has only a name and a phone. */
export const ofOwner = (taxType: Place): Partial<InvoiceTitle> =>
  taxType ? { taxType } : { taxType, taxPayerIdentifier: '', address: '', openBank: '', openAccount: '' }

async function pickPlace(title: string, names: readonly string[], current: number) {
  const from = names.map((text, place) => ({ text, place: place as Place }))
  const chosen = await choose({ title, from, text: ({ text }) => text, current: names[current] })
  return chosen?.place
}

/** The form rows of an invoice title. Unless `showsAll`, those that a company needn't fill are left out. */
export function invoiceRows({ types, taxType }: InvoiceTitle, showsAll: boolean): FormRow<InvoiceTitle>[] {
  const isSpecial = is(types, 1)
  const isCompany = is(taxType, 1)
  const more = (label: string, field: Field<InvoiceTitle>): FormRow<InvoiceTitle> => ({
    label,
    field,
    kind: field === 'telephone' ? 'openTel' : 'text',
    hint: isSpecial ? '必填' : '选填',
    needed: isSpecial && `请填写${label}`,
  })
  return [
    {
      label: '发票类型',
      field: 'types',
      needed: true,
      shows: (title) => invoiceKinds[title.types] ?? '',
      async pick(title) {
        const types = await pickPlace('发票类型', invoiceKinds, title.types)
        return types === undefined ? undefined : ofKind(types)
      },
    },
    {
      label: '抬头类型',
      field: 'taxType',
      needed: true,
      fixed: isSpecial,
      shows: (title) => titleKinds[title.taxType] ?? '',
      async pick(title) {
        const taxType = await pickPlace('抬头类型', titleKinds, title.taxType)
        return taxType === undefined ? undefined : ofOwner(taxType)
      },
    },
    { label: '发票抬头', field: 'name', needed: '请填写发票抬头', hint: '请填写发票抬头' },
    {
      label: '收票手机',
      field: 'telephone',
      kind: 'openTel',
      needed: !isCompany && '请填写收票手机',
      hint: '请填写收票手机',
    },
    ...(isCompany
      ? [
          {
            label: '单位税号',
            field: 'taxPayerIdentifier' as const,
            needed: '请填写单位税号',
            hint: '请填写单位税号',
          },
        ]
      : []),
    ...(isCompany && (isSpecial || showsAll)
      ? [
          more('注册地址', 'address'),
          more('注册电话', 'telephone'),
          more('开户银行', 'openBank'),
          more('银行账号', 'openAccount'),
        ]
      : []),
  ]
}
