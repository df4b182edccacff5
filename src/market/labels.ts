/** The labels of goods in the marketplace. */
const labels = {
  itemPlace: ['国产', '进口', '上海', '广州', '北京', '深圳', '德国', '美国', '日本', '英国', '其它'],
  itemCondition: ['全新', '几乎全新', '维修过', '可正常使用'],
  quality: ['原厂', '品牌', '配套', '拆车', '修复件'],
}
type LabelField = keyof typeof labels

export const labelNames: Record<LabelField, string> = { itemPlace: '产地', itemCondition: '成色', quality: '品质' }
export const labelFields = Object.keys(labelNames) as LabelField[]
export const labelsOf = (field: LabelField) => labels[field]
