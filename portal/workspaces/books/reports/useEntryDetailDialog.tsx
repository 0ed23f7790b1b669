import { useState } from 'react'
import { JournalEntryDetail } from '../entries/JournalEntryDetail.tsx'

/** Returns a function that opens an entry, and the read-only dialog that shows it. */
export function useEntryDetailDialog(sociedad: string) {
  const [id, openEntry] = useState<string>()
  const entryDetail = id && (
    <JournalEntryDetail sociedad={sociedad} id={id} onClose={() => openEntry(undefined)} onAbrirOtro={openEntry} />
  )
  return { openEntry, entryDetail }
}
