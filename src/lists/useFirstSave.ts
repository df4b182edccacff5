import type { CallName } from '@/api'
import { once, type Unanswered } from '@/api/once'
import { isGiven } from '@/common/text'
import type { Field } from '@/components/form/rows'
import { dialog } from '@/runtime/feedback'
import type { Page } from '@/runtime/pages'
import { differences, type Entered, holdsWork, resembles } from './versions'

/** By what a save is known that may have worked. */
interface Note<R, Seen> {
  /** The record as the page held it. */
  held: R
  /** What was there before: it has made none of that. */
  before: Seen
}
/** What is kept of it while the app is loaded again. */
export type FirstSave<R extends object, Seen> = Unanswered<object, Note<R, Seen>>

interface FirstSaveConfig<R extends object, Seen> {
  key: Field<R>
  /** What has come since then, each with as much as a list says of it. */
  since: (before: Seen, record: R) => Promise<readonly Partial<R>[] | undefined>
  /** The record of such a row as it is stored, told as the page would hold it. */
  read: (row: Partial<R>) => Promise<R | undefined>
  /** What people enter of it. */
  entered: (record: R) => Entered<R>
  /** Whether a row is of whoever has saved it, where lists tell that. */
  isOwn?: (row: Partial<R>) => boolean
}

/**
 * The save that makes a record, of which there must be one. Without an answer it may have worked all the same: `settle`
 * finds out, before anything more is sent.
 */
export function useFirstSave<R extends object, Seen>(config: FirstSaveConfig<R, Seen>) {
  const { key, read, isOwn = () => true } = config
  const sender = once<object, Note<R, Seen>>()

  /** The one that holds all that was entered. When a colleague has changed it since, the user has to know it again. */
  async function lookFor({ held, before }: Note<R, Seen>, mayAsk: boolean) {
    const rows = await config.since(before, held)
    if (!rows) return undefined
    const entered = config.entered(held)
    // Rows of a list leave out much, but what they say agrees.
    const isLike = (row: Partial<R>) => {
      const told = Object.fromEntries(Object.entries(row).filter(([, value]) => isGiven(value)))
      return holdsWork({ ...held, ...told }, held, { parts: entered.parts })
    }
    const doubtful: R[] = []
    for (const row of rows.filter((row) => isLike(row) || isOwn(row))) {
      const found = await read(row)
      if (!found) return undefined
      if (!isOwn(found)) continue
      if (holdsWork({ ...held, ...found }, held, entered)) return { found }
      if (resembles(held, found, entered)) doubtful.push(found)
    }
    if (doubtful.length && !mayAsk) return undefined
    for (const found of doubtful) {
      const answer = await dialog({
        title: '上次保存没有收到答复',
        message: [`查到 ${found[key]}，和这里不同：`, ...differences(held, found, entered)].join('\n'),
        confirmText: '就是它',
        cancelText: '不是，另存',
      })
      if (answer !== 'cancel') return answer && { found }
    }
    return {}
  }

  let settling: ReturnType<typeof lookFor> | undefined
  /** The record that a save without an answer has made, if it has. Nothing when nobody can tell: then nothing may be sent. */
  async function settle({ mayAsk = true } = {}): Promise<{ found?: R } | undefined> {
    const last = sender.waiting()
    if (!last?.note) return {}
    settling ??= lookFor(last.note, mayAsk).finally(() => {
      settling = undefined
    })
    const result = await settling
    if (result?.found) sender.forget()
    return result
  }

  return {
    waiting: sender.waiting,
    goOn: sender.goOn,
    forget: sender.forget,
    settle,
    async send(operation: CallName, sent: object, note: Note<R, Seen>, from?: Page) {
      // Some saves answer with a list of the one record.
      const answer = sender.send<Partial<R> | Partial<R>[] | null>(operation, sent, { from, note })
      const unanswered = sender.waiting()
      const { reply } = await answer
      if (!reply) return undefined
      const told: Partial<R> = (Array.isArray(reply.data) ? reply.data[0] : reply.data) ?? {}
      if (told[key]) return { ...reply, data: told }
      // All went well, but nothing says what came of it: without its key, the next save would make it again.
      sender.goOn(unanswered)
      return { ...reply, data: (await settle())?.found ?? told }
    },
  }
}
