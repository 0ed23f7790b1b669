import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { ContractAction, RecurringContract } from '#core/api/invoicing/recurringRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { contractActionDialog } from './contractLabels.ts'

type Props = { contract: RecurringContract; canEmit: boolean; runner: InvoicingAction; onEdit: () => void }

export function ContractActions({ contract, canEmit, runner: { run, busy }, onEdit }: Props) {
  const { id, revision, state, autoEmit } = contract
  if (state === 'cancelled') return null
  // Resuming a contract that issues invoices automatically needs the permission to issue.
  const mayResume = !autoEmit || canEmit

  const createClickHandler = (action: ContractAction) => () =>
    run(async () => {
      if (await confirmDialog(contractActionDialog(action, contract))) {
        await invoicingApi.contractAction(id, action, { revision, confirmed: true })
      }
    })

  return (
    <div className="flex flex-wrap items-center gap-2 print:hidden">
      <Button disabled={busy} onClick={onEdit}>
        Editar contrato
      </Button>
      {(state === 'active' || (state === 'paused' && mayResume)) && (
        <Button disabled={busy} onClick={createClickHandler(state === 'active' ? 'pause' : 'resume')}>
          {state === 'active' ? 'Pausar' : 'Reanudar'}
        </Button>
      )}
      <Button variant="danger" disabled={busy} onClick={createClickHandler('cancel')}>
        Finalizar
      </Button>
    </div>
  )
}
