import { useState } from 'react'
import { type DraftOptions, useDraft } from '#kit/fields/useDraft.ts'

/**
 * `useDraft` with a `requestKey` that changes only when the values change. This way, a retry cannot create a second
 * record.
 */
export function useIdempotentDraft<Values extends object>(blank: Values, options?: DraftOptions<Values>) {
  const draft = useDraft(blank, options)
  const [keyed, setDrawn] = useState(() => ({ values: draft.values, key: crypto.randomUUID() }))
  if (keyed.values !== draft.values) setDrawn({ values: draft.values, key: crypto.randomUUID() })
  return { ...draft, requestKey: keyed.key }
}
