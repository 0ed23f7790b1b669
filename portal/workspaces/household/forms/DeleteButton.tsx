import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'

type Props = {
  writes: Writes
  label: string
  /** The record's name, for the confirmation dialog and for screen readers. */
  recordName: string
  /** The text of a confirmation dialog. Needed if more is deleted than the row shows. */
  confirmationMessage?: string
  remove: () => Promise<unknown>
  errorText: string
}

export function DeleteButton({ writes, label, recordName, confirmationMessage, remove, errorText }: Props) {
  async function onClick() {
    if (
      confirmationMessage &&
      !(await confirmDialog({ title: recordName, message: confirmationMessage, confirm: 'Eliminar', danger: true }))
    )
      return
    await writes.run('delete', remove, undefined, errorText)
  }
  return (
    <WriteButton
      compact
      variant="ghost"
      writes={writes}
      name="delete"
      aria-label={label}
      aria-description={recordName}
      onClick={onClick}
      className="relative -mr-2 w-8 px-0 align-middle text-muted hover:text-bad print:hidden"
    >
      <TrashIcon />
    </WriteButton>
  )
}
