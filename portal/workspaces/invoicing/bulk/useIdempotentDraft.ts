import { useState } from 'react'
import { type DraftOptions, useDraft } from '#kit/fields/useDraft.ts'

/**
 * Like `useDraft`, but also returns a `requestKey` that changes only when the values change. This way, a retry cannot
 * create a second record.
 */
export function useIdempotentDraft<Values extends object>(blank: Values, options?: DraftOptions<Values>) {
  const draft = useDraft(blank, options)
  const [latest, setLatest] = useState(() => ({ values: draft.values, key: crypto.randomUUID() }))
  if (latest.values !== draft.values) setLatest({ values: draft.values, key: crypto.randomUUID() })
  return { ...draft, requestKey: latest.key }
}
