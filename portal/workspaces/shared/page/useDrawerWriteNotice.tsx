import { useState } from 'react'
import { WriteNotice } from './Notices.tsx'
import type { Writes } from './useWrites.ts'

/**
 * Returns the message about a write that was started in a drawer. The page's own message is hidden behind the drawer.
 */
export function useDrawerWriteNotice(writes: Writes) {
  const [runningBefore] = useState(writes.running)
  const [hasWritten, setHasWritten] = useState(false)
  if (writes.busy && writes.running !== runningBefore && !hasWritten) setHasWritten(true)
  return hasWritten && (writes.error || writes.notice) && <WriteNotice writes={writes} />
}
