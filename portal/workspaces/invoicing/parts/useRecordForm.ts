import { useCallback, useRef } from 'react'
import { type PageRunner, useCardRunner } from './useCardRunner.ts'
import { useEditedRecord } from './useEditedRecord.ts'

type Options<Values> = {
  /** The `name` for `useEditedRecord`. */
  name?: string
  blank: Values
  fetchRows: () => Promise<Values[]>
  /** See `save` of `useEditedRecord`. */
  send: (values: Values, typed: Partial<Values>) => Promise<unknown>
}

/** The form next to a `PickList`. It contains the selected record or a new one, and is cleared after saving. */
export function useRecordForm<Values extends { id?: string }>(
  { name, blank, fetchRows, send }: Options<Values>,
  page: PageRunner,
) {
  const action = useCardRunner(page)
  const { values, change, open: show, save: store } = useEditedRecord(blank, action.busy, name)
  const card = useRef<HTMLDivElement>(null)
  const { dismiss } = action

  /** Opens a record in the form, and scrolls to it, because it is below the list on a narrow page. */
  const open = useCallback(
    (record: Values) =>
      show(record, () => {
        dismiss()
        card.current?.scrollIntoView({ block: 'nearest' })
      }),
    [show, dismiss],
  )

  const save = () => action.run(() => store(fetchRows, send, () => blank))

  return { values, change, open, clear: () => open(blank), save, action, card }
}

export type RecordForm<Values extends object> = ReturnType<typeof useRecordForm<Values>>
