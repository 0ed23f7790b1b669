import { useState } from 'react'
import { WriteNotice } from './Notices.tsx'
import type { Writes } from './useWrites.ts'

/** The page's notice lies under a drawer: this one tells how a write went that was begun there. */
export function useDrawerOutcome(writes: Writes) {
  const [before] = useState(writes.running)
  const [acted, setActed] = useState(false)
  if (writes.busy && writes.running !== before && !acted) setActed(true)
  return acted && (writes.error || writes.notice) && <WriteNotice writes={writes} />
}
