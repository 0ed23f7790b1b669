import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'

type Props = {
  writes: Writes
  label: string
  /** The record's name, which tells a screen reader one row's button from the next. */
  of: string
  remove: () => Promise<unknown>
  failure: string
}

export const DeleteButton = ({ writes, label, of, remove, failure }: Props) => (
  <WriteButton
    compact
    variant="ghost"
    writes={writes}
    name="delete"
    aria-label={label}
    aria-description={of}
    onClick={() => writes.run('delete', remove, undefined, failure)}
    className="relative -mr-2 w-8 px-0 align-middle text-muted hover:text-bad print:hidden"
  >
    <TrashIcon />
  </WriteButton>
)
