import { useState } from 'react'
import { WriteNotice } from './Notices.tsx'
import type { Writes } from './useWrites.ts'

/** The page's notice lies under a drawer: this one tells how a write went that was begun there. */
export function useDrawerOutcome(writes: Writes) {
  const [runningBefore] = useState(writes.running)
  const [hasWritten, setHasWritten] = useState(false)
  if (writes.busy && writes.running !== runningBefore && !hasWritten) setHasWritten(true)
  return hasWritten && (writes.error || writes.notice) && <WriteNotice writes={writes} />
}
