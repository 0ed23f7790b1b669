import { useState } from 'react'
import type { Id } from '#core/api/commonRecords.ts'

type OpenForm<Entry> = { entry: Entry; index: number }

/**
 * Returns the entries of a list, including those that a colleague deleted while their form was open, so that typed text
 * is not lost. Call `setFormOpen` when the form of an entry opens or closes.
 */
export function useKeepRecordsWithOpenForms<Entry extends { id: Id }>(listed: Entry[]) {
  const [openForms, setOpenForms] = useState<OpenForm<Entry>[]>([])
  const rows = listed.map((entry) => ({ entry, deleted: false }))
  for (const { entry, index } of openForms)
    if (!listed.some(({ id }) => id === entry.id)) rows.splice(index, 0, { entry, deleted: true })

  function setFormOpen(entry: Entry, open: boolean) {
    const index = rows.findIndex((row) => row.entry.id === entry.id)
    setOpenForms((others) => [
      ...others.filter((other) => other.entry.id !== entry.id),
      ...(open ? [{ entry, index }] : []),
    ])
  }
  return { rows, setFormOpen }
}
