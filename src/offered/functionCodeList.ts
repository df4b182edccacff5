import { documents } from '@/common/documents'

/** What kinds of document are called, by their code. */
export const functionCodeList = Object.fromEntries(Object.entries(documents).map(([code, kind]) => [code, kind?.name]))
