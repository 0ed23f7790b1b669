import { useState } from 'react'
import { useDraft } from '../../shared/forms/useDraft.ts'

/** A draft over what the server holds. A field is refilled only when its stored value has changed, never by a mere poll. */
export function useStoredDraft<Values extends object>(stored: Values) {
  const draft = useDraft(stored)
  const [known, setKnown] = useState(stored)
  const changed = Object.entries(stored).filter(([name, value]) => value !== known[name as keyof Values])
  if (changed.length) {
    setKnown(stored)
    draft.change(Object.fromEntries(changed) as Partial<Values>)
  }
  return draft
}
