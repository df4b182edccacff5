import { documents } from '@/common/documents'

/** The names of the kinds of documents, by function code. */
export const functionCodeList = Object.fromEntries(Object.entries(documents).map(([code, kind]) => [code, kind?.name]))
