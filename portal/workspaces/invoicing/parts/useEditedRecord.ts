import { useCallback, useState } from 'react'
import { mergeWithNewest, rowFetcher } from '#core/api/concurrentChanges.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useFormRecovery } from '#kit/unsaved/formRecovery.ts'

const LEAVING = 'Lo que cambiaste en este formulario todavía no se guardó.'

/**
 * What is typed over one of several records. Another record, like another page, takes its place only after a question.
 * With a `name`, what a lost session or a reload cuts short is offered again.
 */
export function useEditedRecord<Row extends { id?: string }>(initial: Row, busy: boolean, name?: string) {
  const [form, setForm] = useState<{ shown: Row; typed: Partial<Row> }>({ shown: initial, typed: {} })
  const { shown, typed } = form
  const names = Object.keys(typed) as Array<keyof Row>
  const changed = names.some((name) => (typed[name] ?? '') !== (shown[name] ?? ''))
  const leave = useLeaveCheck({ message: LEAVING, changed, busy })

  const change = (some: Partial<Row>) => setForm((now) => ({ ...now, typed: { ...now.typed, ...some } }))
  useFormRecovery<Partial<Row>>(name && `${name}:${shown.id ?? ''}`, {
    unsaved: () => (changed ? { base: {}, typed } : undefined),
    resume: (kept) => change(kept.typed),
  })

  return {
    values: { ...shown, ...typed },
    change,
    /** For what the server has changed in the record by itself. */
    follow: (some: Partial<Row>) => setForm((now) => ({ ...now, shown: { ...now.shown, ...some } })),
    open: useCallback(
      (next: Row, opened?: () => void) =>
        void leave.ask(() => {
          setForm({ shown: next, typed: {} })
          opened?.()
        }),
      [leave],
    ),
    /** Sends the whole record and shows `next` of the answer, unless something was typed meanwhile. */
    async save<Answer>(
      readRows: () => Promise<Row[]>,
      send: (row: Row) => Promise<Answer>,
      next: (saved: Answer) => Row,
    ) {
      const saved = await send(await mergeWithNewest(shown, { ...shown, ...typed }, rowFetcher(shown.id, readRows)))
      setForm((now) => (now === form ? { shown: next(saved), typed: {} } : now))
    },
  }
}
