import { useCallback, useRef } from 'react'
import { type PageRunner, useCardRunner } from './useCardRunner.ts'
import { useEditedRecord } from './useEditedRecord.ts'

type Props<Values> = {
  /** For `useEditedRecord`. */
  name?: string
  blank: Values
  fetchRows: () => Promise<Values[]>
  send: (values: Values) => Promise<unknown>
}

/** The form beside a `PickList`: it holds a new record or the chosen one, and is blank again once that is saved. */
export function useRecordForm<Values extends { id?: string; name?: string }>(
  { name, blank, fetchRows, send }: Props<Values>,
  page: PageRunner,
) {
  const action = useCardRunner(page)
  const { values, change, open: show, save: store } = useEditedRecord(blank, action.busy, name)
  const firstField = useRef<HTMLInputElement>(null)
  const { dismiss } = action

  /** On a narrow page the form lies under the list: the focus brings it into sight. */
  const open = useCallback(
    (record: Values) =>
      show(record, () => {
        dismiss()
        firstField.current?.focus()
      }),
    [show, dismiss],
  )

  const save = () => action.run(() => store(fetchRows, send, () => blank), { notice: `Guardamos «${values.name}».` })

  return { values, change, open, clear: () => open(blank), save, action, firstField }
}

export type RecordForm<Values extends object> = ReturnType<typeof useRecordForm<Values>>
