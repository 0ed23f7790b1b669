import { useCallback, useState } from 'react'
import { mergeWithNewest, rowFetcher } from '#core/api/concurrentChanges.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useFormRecovery } from '#kit/unsaved/formRecovery.ts'

const LEAVE_MESSAGE = 'Lo que cambiaste en este formulario todavía no se guardó.'

/**
 * What is typed over one of several records. Another record, like another page, takes its place only after a question.
 * With a `name`, what a lost session or a reload cuts short is offered again.
 */
export function useEditedRecord<Row extends { id?: string }>(initial: Row, busy: boolean, name?: string) {
  const [form, setForm] = useState<{ stored: Row; typed: Partial<Row> }>({ stored: initial, typed: {} })
  const { stored, typed } = form
  const names = Object.keys(typed) as Array<keyof Row>
  const changed = names.some((name) => (typed[name] ?? '') !== (stored[name] ?? ''))
  const leave = useLeaveCheck({ message: LEAVE_MESSAGE, changed, busy })

  const change = (some: Partial<Row>) => setForm((now) => ({ ...now, typed: { ...now.typed, ...some } }))
  useFormRecovery<Partial<Row>>(name && `${name}:${stored.id ?? ''}`, {
    unsaved: () => (changed ? { base: {}, typed } : undefined),
    resume: (kept) => change(kept.typed),
  })

  return {
    values: { ...stored, ...typed },
    change,
    /** For what the server has changed in the record by itself. */
    applyServerChange: (some: Partial<Row>) => setForm((now) => ({ ...now, stored: { ...now.stored, ...some } })),
    open: useCallback(
      (next: Row, opened?: () => void) =>
        void leave.ask(() => {
          setForm({ stored: next, typed: {} })
          opened?.()
        }),
      [leave],
    ),
    /** Sends the whole record and shows `next` of the answer, unless something was typed meanwhile. */
    async save<Answer>(
      fetchRows: () => Promise<Row[]>,
      send: (row: Row) => Promise<Answer>,
      next: (saved: Answer) => Row,
    ) {
      const saved = await send(await mergeWithNewest(stored, { ...stored, ...typed }, rowFetcher(stored.id, fetchRows)))
      setForm((now) => (now === form ? { stored: next(saved), typed: {} } : now))
    },
  }
}
