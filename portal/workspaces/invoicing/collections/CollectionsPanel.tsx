import type { UseQueryResult } from '@tanstack/react-query'
import { keepFocusNear } from '#base/keepFocusNear.ts'
import type { AgingReport } from '#core/api/invoicing/collectionRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { Aging } from './Aging.tsx'
import { BankMatches } from './BankMatches.tsx'
import { CollectionBatch } from './CollectionBatch.tsx'

type Props = { setup: InvoicingSetup; aging: UseQueryResult<AgingReport> }

export function CollectionsPanel({ setup: { canEdit }, aging }: Props) {
  return (
    <div ref={keepFocusNear} className="grid grid-cols-1 gap-3.5 outline-none">
      <ErrorBoundary>
        <BankMatches canEdit={canEdit} />
      </ErrorBoundary>
      <ErrorBoundary>
        <Aging aging={aging} />
      </ErrorBoundary>
      {canEdit && <CollectionBatch />}
    </div>
  )
}
