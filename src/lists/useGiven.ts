import type { Field } from '@/components/form/rows'
import { redirectPage, usePage } from '@/runtime/pages'
import type { Life } from './steps'

/**
 * The record that a page was opened with. Its address names it, by more than its key where that isn't enough, and in another
 * window the page opens anew when it was read.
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
