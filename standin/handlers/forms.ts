import { type Handlers, refuse } from '../call.ts'
import { filters, queries } from '../seed/filters.ts'
import { forms, grids, stockForms } from '../seed/forms.ts'

/** An unknown code would show an empty form that nobody can fill in. */
const from =
  <Rows>(tables: Record<string, Rows>, key: string) =>
  (params: Record<string, string>) =>
    tables[params[key] ?? ''] ?? refuse(`未定义的表单：${params[key]}`)

export const handlers: Handlers = {
  classifyInquire: from(forms, 'pageCode'),
  findMasterpaneldList: from(stockForms, 'pageCode'),
  findListApp: from(filters, 'conditionCode'),
  findList: from(filters, 'conditionCode'),
  querydFindQueryList: from(queries, 'conditionCode'),
  DictionaryGrid: from(grids, 'gridCode'),
}
