import type { UseQueryResult } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { keepFocusNear } from '#base/keepFocusNear.ts'
import type { AgingReport } from '#core/api/invoicing/collectionRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { Aging } from './Aging.tsx'
import { BankMatches } from './BankMatches.tsx'
import { CollectionBatch } from './CollectionBatch.tsx'

/** `isLayoutComplete`: the data of the tab is loaded, so the page has its final height. */
type Props = { setup: InvoicingSetup; aging: UseQueryResult<AgingReport>; isLayoutComplete: boolean }

export function CollectionsPanel({ setup: { canEdit }, aging, isLayoutComplete }: Props) {
  const matches = useRef<HTMLDivElement>(null)
  // The bank accounts page links to this section, where users confirm detected payments.
  const isLinkTarget = useLocation().hash === '#cobros-detectados'
  useEffect(() => {
    if (isLinkTarget && isLayoutComplete) matches.current?.scrollIntoView()
  }, [isLinkTarget, isLayoutComplete])

  return (
    <div ref={keepFocusNear} className="grid grid-cols-1 gap-3.5 outline-none">
      <div ref={matches} className="scroll-mt-4">
        <ErrorBoundary>
          <BankMatches canEdit={canEdit} />
        </ErrorBoundary>
      </div>
      <ErrorBoundary>
        <Aging aging={aging} />
      </ErrorBoundary>
      {canEdit && <CollectionBatch />}
    </div>
  )
}
