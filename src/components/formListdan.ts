import { type FunctionalComponent, h } from 'vue'
import FormList from './formList.vue'

/** The record form of goods: categories are chosen on three wheels. */
const formListdan: FunctionalComponent = (_props, { attrs }) => h(FormList, { ...attrs, categoryLevels: 3 } as never)
export default formListdan as unknown as typeof FormList
