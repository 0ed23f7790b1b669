/*
 * Keeps one entry id in state: setting it shows the detail, closing clears it, and choosing
 * another entry replaces it.
 */
import { useState } from 'react'
import { JournalEntryDetail } from '../entries/JournalEntryDetail.tsx'

/** Opens the entry behind a figure, read-only. */
export function useEntryDetail(sociedad: string) {
  const [id, openEntry] = useState<string>()
  const entryDetail = id && (
    <JournalEntryDetail sociedad={sociedad} id={id} onClose={() => openEntry(undefined)} onAbrirOtro={openEntry} />
  )
  return { openEntry, entryDetail }
}
