import type { Field } from '@/components/form/rows'
import { redirectPage, usePage } from '@/runtime/pages'
import type { Life } from './steps'

/**
 * The record that a page was opened with, as `given`. The address of the page names it by its `key`, and by `more`
 * where that isn't enough. Opened by its address alone, the page calls `find`, which reads the record and opens the
 * page anew.
 */
export function useGiven<T extends object>(
  { key, read }: Partial<Pick<Life<T>, 'read' | 'key'>> = {},
  more?: Field<T>,
) {
  const page = usePage()
  const given: (T & { comno?: string }) | undefined = page.record('i') ?? page.record('content')
  const names = [key, more, 'comno'].filter((name) => name !== undefined)
  const namesOf = (record: Record<string, unknown>) =>
    Object.fromEntries(names.flatMap((name) => (record[name] ? [[name, String(record[name])]] : [])))
  if (key && given) page.named.value = () => namesOf(given as Record<string, unknown>)
  async function find() {
    if (!key || !page.text(key)) return undefined
    const i = await read?.(namesOf(page.query) as T)
    if (i && page.isOnTop) redirectPage(page.path, { ...page.query, i })
    return i
  }
  return { given, find }
}
