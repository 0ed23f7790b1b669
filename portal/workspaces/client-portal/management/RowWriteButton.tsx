import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'

export type ListProps = { writes: Writes; editable: boolean }

type Props<Result> = {
  writes: Writes
  children: string
  /** The record's name, which tells screen reader users to which row the button belongs. */
  recordName: string
  tone: 'text-ok' | 'text-bad'
  write: () => Promise<Result>
  notice: string | ((result: Result) => string)
}

/** A text button in a row of a table or list. A click sends the change immediately, without a confirmation dialog. */
export function RowWriteButton<Result>({ writes, children, recordName, tone, write, notice }: Props<Result>) {
  const name = `${children} ${recordName}`
  return (
    <WriteButton
      compact
      variant="ghost"
      writes={writes}
      name={name}
      aria-label={name}
      className={`px-2 ${tone} print:hidden`}
      onClick={() => writes.run(name, write, notice)}
    >
      {children}
    </WriteButton>
  )
}
