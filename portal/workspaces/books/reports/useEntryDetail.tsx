import { useState } from 'react'
import { JournalEntryDetail } from '../entries/JournalEntryDetail.tsx'

/** The entry behind a figure, only to be read. */
export function useEntryDetail(sociedad: string) {
  const [id, openEntry] = useState<string>()
  const entryDetail = id && (
    <JournalEntryDetail sociedad={sociedad} id={id} onClose={() => openEntry(undefined)} onAbrirOtro={openEntry} />
  )
  return { openEntry, entryDetail }
}
