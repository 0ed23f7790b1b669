import { useInsertionEffect, useState } from 'react'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { type DraftOptions, useDraft } from '#kit/fields/useDraft.ts'

/**
 * Like `useDraft`, but also returns a `requestKey` that changes only when the values change. This way, a retry cannot
 * create a second record.
 */
export function useIdempotentDraft<Values extends object>(
  blank: Values,
  options?: Omit<DraftOptions<Values>, 'relatedData'>,
) {
  type Keyed = { values: Values; key: string }
  const draft = useDraft<Values, Keyed>(blank, options)
  const { values, snapshot } = draft
  const [latest, setLatest] = useState<Keyed>(() => ({ values, key: crypto.randomUUID() }))
  if (latest.values !== values) {
    const isRestored = isDeepEqual(snapshot.data?.values, values)
    setLatest({ values, key: (isRestored && snapshot.data?.key) || crypto.randomUUID() })
  }
  // Store the key with the unsaved text. If the user restores the text after a lost response and a reload, the next
  // save needs the same key.
  useInsertionEffect(() => {
    snapshot.data = latest
  })
  return { ...draft, requestKey: latest.key }
}
