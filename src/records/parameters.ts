/** A setting of the shop or of a user. */
export interface Parameter {
  paramName: string
  /** Several chosen values are joined by ",". */
  paramValue?: string | number
  shortDesc: string
  /** Its explanation. */
  remarks?: string
  /** The value that means all choices. */
  defaultValue?: string
  fieldValue?: {
    type: 'radio' | 'checkbox' | 'inputNumber' | (string & {})
    options?: { name: string; value: string | number }[]
  }
}
