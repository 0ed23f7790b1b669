import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { Aging } from './Aging.tsx'
import { BankMatches } from './BankMatches.tsx'
import { CollectionBatch } from './CollectionBatch.tsx'

export const CollectionsPanel = ({ setup: { canEdit } }: { setup: InvoicingSetup }) => (
  <>
    <ErrorBoundary>
      <BankMatches canEdit={canEdit} />
    </ErrorBoundary>
    <ErrorBoundary>
      <Aging />
    </ErrorBoundary>
    {canEdit && <CollectionBatch />}
  </>
)
