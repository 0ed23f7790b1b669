import { useState } from 'react'
import { WriteResultAlert } from './PageAlerts.tsx'
import type { Writes } from './useWrites.ts'

/** Returns the message about a write that was started in a drawer, because the drawer hides the page's own message. */
export function useDrawerWriteResult(writes: Writes) {
  const [runningBefore] = useState(writes.running)
  const [hasWritten, setHasWritten] = useState(false)
  if (writes.busy && writes.running !== runningBefore && !hasWritten) setHasWritten(true)
  return hasWritten && (writes.error || writes.notice) && <WriteResultAlert writes={writes} />
}
