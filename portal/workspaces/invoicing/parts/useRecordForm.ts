import { useCallback, useRef, useState } from 'react'
import { warnOfDoubt } from '#kit/actions/warnOfDoubt.ts'
import { type PageRunner, useCardRunner } from './useCardRunner.ts'

const MAYBE_SAVED = warnOfDoubt('Puede que se haya guardado igual: mirá la lista antes de repetirlo.')

/** The form beside a `PickList`: it holds a new record or the chosen one, and is blank again once that is saved. */
export function useRecordForm<Values extends object>(blank: Values, page: PageRunner) {
  const action = useCardRunner(page)
  const [values, setValues] = useState(blank)
  const firstField = useRef<HTMLInputElement>(null)
  const { dismiss } = action

  /** On a narrow page the form lies under the list: the focus brings it into sight. */
  const open = useCallback(
    (record: Values) => {
      setValues(record)
      dismiss()
      firstField.current?.focus()
    },
    [dismiss],
  )
  const change = (some: Partial<Values>) => setValues((before) => ({ ...before, ...some }))

  const save = (send: () => Promise<unknown>, notice: string) =>
    action.run(
      async () => {
        await send().catch(MAYBE_SAVED)
        // What was typed meanwhile stays.
        setValues((now) => (now === values ? blank : now))
      },
      { notice },
    )

  return { values, change, open, clear: () => open(blank), save, action, firstField }
}

export type RecordForm<Values extends object> = ReturnType<typeof useRecordForm<Values>>
