import { useCallback, useState } from 'react'
import { createRowFetcher, mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useFormRecovery } from '#kit/unsaved/formRecovery.ts'

const LEAVE_MESSAGE = 'Vas a perder los cambios de este formulario que no guardaste.'

/**
 * Holds the changes of the user to one of several records. Opening another record or leaving the page needs
 * confirmation if there are unsaved changes. With a `name`, they can be restored after a lost session or a reload.
 */
export function useEditedRecord<Row extends { id?: string }>(initial: Row, busy: boolean, name?: string) {
  const [form, setForm] = useState<{ stored: Row; typed: Partial<Row> }>({ stored: initial, typed: {} })
  const { stored, typed } = form
  const names = Object.keys(typed) as Array<keyof Row>
  const changed = names.some((name) => (typed[name] ?? '') !== (stored[name] ?? ''))
  const leave = useLeaveCheck({ message: LEAVE_MESSAGE, changed, busy })

  const change = (fields: Partial<Row>) =>
    setForm((current) => ({ ...current, typed: { ...current.typed, ...fields } }))
  useFormRecovery<Partial<Row>>(name && `${name}:${stored.id ?? ''}`, {
    unsaved: () => (changed ? { base: {}, typed } : undefined),
    resume: (recovered) => change(recovered.typed),
  })

  return {
    values: { ...stored, ...typed },
    change,
    open: useCallback(
      (next: Row, opened?: () => void) =>
        void leave.ask(() => {
          setForm({ stored: next, typed: {} })
          opened?.()
        }),
      [leave],
    ),
    /**
     * Saves the whole record. `send` receives its newest version with the user's changes, and these changes alone.
     * Afterwards, the form shows the result of `toNextRecord`, unless the user has typed something since.
     */
    async save<Saved>(
      fetchRows: () => Promise<Row[]>,
      send: (row: Row, typed: Partial<Row>) => Promise<Saved>,
      toNextRecord: (saved: Saved) => Row,
    ) {
      const saved = await send(
        await mergeWithNewest(stored, { ...stored, ...typed }, createRowFetcher(stored.id, fetchRows)),
        typed,
      )
      setForm((current) => (current === form ? { stored: toNextRecord(saved), typed: {} } : current))
    },
  }
}
