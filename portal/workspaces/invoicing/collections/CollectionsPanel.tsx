import type { UseQueryResult } from '@tanstack/react-query'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import type { AgingReport } from '#core/api/invoicing/collectionRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { BankMatches } from './BankMatches.tsx'
import { CollectionBatch } from './CollectionBatch.tsx'
import { DebtAging } from './DebtAging.tsx'

type Props = { setup: InvoicingSetup; aging: UseQueryResult<AgingReport> }

export function CollectionsPanel({ setup: { canEdit }, aging }: Props) {
  return (
    <div ref={focusAncestorOnRemoval} className="grid grid-cols-1 gap-3.5 outline-none">
      <ErrorBoundary>
        <BankMatches canEdit={canEdit} />
      </ErrorBoundary>
      <ErrorBoundary>
        <DebtAging aging={aging} />
      </ErrorBoundary>
      {canEdit && <CollectionBatch />}
    </div>
  )
}
