import { useState } from 'react'

/**
 * Holds the id of the record that is selected in a list. Every selection gets a new `key`, even if the same record is
 * selected again.
 */
export function useSelectedRecord(initialId?: string | null) {
  const [{ id, key }, setChoice] = useState({ id: initialId || undefined, key: 0 })
  const choose = (next: string | undefined) => setChoice((current) => ({ id: next, key: current.key + 1 }))
  return { id, key, choose }
}

export type SelectedRecord = ReturnType<typeof useSelectedRecord>
