import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ScreenState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { feeAuditQuery } from '../queries.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { AuditedSettlements } from './AuditedSettlements.tsx'
import { ContractsCard } from './ContractsCard.tsx'
import { FeeTiles } from './FeeTiles.tsx'
import type { FeeContractActions } from './useFeeContractActions.ts'

/** Compares the fees and payment dates of the payment platforms with the contracts. */
export function FeeSlaAudit({ contracts }: { contracts: FeeContractActions }) {
  const t = useReconciliationTexts()
  const [platform, setPlatform] = useState('')
  const [onlyFlagged, setOnlyFlagged] = useState(false)
  const query = useQuery(feeAuditQuery(platform))
  const failed = Boolean(query.error) && !query.isFetching
  return (
    <>
      {/* After an error, show the message here, because the contracts card that usually contains it is hidden. */}
      {failed && <WriteResultAlert writes={contracts.writes} />}
      <ScreenState query={query} loading={<TableSkeleton rows={5} cols={6} />} className={STANDALONE_CARD_IF_FLAT}>
        {(report) => (
          <div className="grid grid-cols-1 gap-4">
            <FeeTiles report={report} />
            <ContractsCard list={report.contratos} contracts={contracts} />
            <AuditedSettlements
              report={report}
              platform={platform}
              onlyFlagged={onlyFlagged}
              onPlatform={setPlatform}
              onOnlyFlagged={setOnlyFlagged}
            />
          </div>
        )}
      </ScreenState>
      {query.error && platform && (
        // After an error, the platform filter is hidden together with the table. This button resets it, since the
        // request may fail only for the chosen platform.
        <ActionButton type="button" variant="ghost" onClick={() => setPlatform('')} className="mx-auto">
          {t.pair('Todas las plataformas', 'All platforms')}
        </ActionButton>
      )}
    </>
  )
}
