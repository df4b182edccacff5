import { marketLabels } from '@/records/market'

type LabelField = keyof typeof marketLabels
export const labelNames: Record<LabelField, string> = { itemPlace: '产地', itemCondition: '成色', quality: '品质' }
export const labelFields = Object.keys(labelNames) as LabelField[]
/** What can be chosen: one label stands twice, and is one choice. */
export const labelsOf = (field: LabelField) => [...new Set(marketLabels[field])]
