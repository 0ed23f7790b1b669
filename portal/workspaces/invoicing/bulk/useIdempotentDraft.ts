import { useState } from 'react'
import { type DraftOptions, useDraft } from '#kit/fields/useDraft.ts'

/** `useDraft` with a `requestKey`: the same while the values are, so a retry creates nothing twice; new after any change. */
export function useIdempotentDraft<Values extends object>(blank: Values, options?: DraftOptions<Values>) {
  const draft = useDraft(blank, options)
  const [keyed, setDrawn] = useState(() => ({ values: draft.values, key: crypto.randomUUID() }))
  if (keyed.values !== draft.values) setDrawn({ values: draft.values, key: crypto.randomUUID() })
  return { ...draft, requestKey: keyed.key }
}
