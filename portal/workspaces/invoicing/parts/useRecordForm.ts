import { useCallback, useRef, useState } from 'react'
import { warnOfDoubt } from '#kit/actions/warnOfDoubt.ts'
import { overNewest } from './overNewest.ts'
import { type PageRunner, useCardRunner } from './useCardRunner.ts'

const MAYBE_SAVED = warnOfDoubt('Puede que se haya guardado igual: mirá la lista antes de repetirlo.')

type Props<Values> = {
  blank: Values
  readRows: () => Promise<Values[]>
  send: (values: Values) => Promise<unknown>
}

/** The form beside a `PickList`: it holds a new record or the chosen one, and is blank again once that is saved. */
export function useRecordForm<Values extends { id?: string; name?: string }>(
  { blank, readRows, send }: Props<Values>,
  page: PageRunner,
) {
  const action = useCardRunner(page)
  const [form, setForm] = useState<{ shown: Values; typed: Partial<Values> }>({ shown: blank, typed: {} })
  const values = { ...form.shown, ...form.typed }
  const firstField = useRef<HTMLInputElement>(null)
  const { dismiss } = action

  /** On a narrow page the form lies under the list: the focus brings it into sight. */
  const open = useCallback(
    (shown: Values) => {
      setForm({ shown, typed: {} })
      dismiss()
      firstField.current?.focus()
    },
    [dismiss],
  )
  const change = (some: Partial<Values>) => setForm(({ shown, typed }) => ({ shown, typed: { ...typed, ...some } }))

  const save = () =>
    action.run(
      async () => {
        const whole = await overNewest(form.shown, form.typed, readRows)
        await send(whole).catch(MAYBE_SAVED)
        // What was typed meanwhile stays.
        setForm((now) => (now === form ? { shown: blank, typed: {} } : now))
      },
      { notice: `Guardamos «${values.name}».` },
    )

  return { values, change, open, clear: () => open(blank), save, action, firstField }
}

export type RecordForm<Values extends object> = ReturnType<typeof useRecordForm<Values>>
