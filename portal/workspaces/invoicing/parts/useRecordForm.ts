import { useCallback, useRef } from 'react'
import { type PageActionProps, useCardAction } from './useCardAction.ts'
import { useEditedRecord } from './useEditedRecord.ts'

type Options<Values> = {
  /** The name under which unsaved changes are stored, so that they can be restored after a reload. */
  name?: string
  blank: Values
  fetchRows: () => Promise<Values[]>
  /**
   * Saves the record. `values` is its newest version with the user's changes, and `typed` contains only these changes.
   */
  send: (values: Values, typed: Partial<Values>) => Promise<unknown>
}

/** The form next to a `PickList`. It contains the selected record or a new one, and is cleared after saving. */
export function useRecordForm<Values extends { id?: string }>(
  { name, blank, fetchRows, send }: Options<Values>,
  page: PageActionProps,
) {
  const action = useCardAction(page)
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
