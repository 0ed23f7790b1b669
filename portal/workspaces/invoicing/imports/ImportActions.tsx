import type { ImportBatch } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { describeExcludedVouchers, formatVoucherCount } from '../bulk/labels.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'

const DISCARD_DIALOG = {
  title: 'Descartar importación',
  message: 'Se detiene la preparación pendiente. Los clientes y borradores que ya se cargaron se conservan.',
  confirm: 'Descartar lote',
  danger: true,
}

const importConfirmationDialog = ({ ready, issuer, issues }: ImportBatch) => ({
  title: 'Cargar clientes y borradores',
  message: `Vamos a preparar ${formatVoucherCount(ready)} de ${issuer} con los importes revisados y crear los clientes nuevos. ${describeExcludedVouchers(issues, 'revisión')} Este paso no emite facturas ni envía correos.`,
  confirm: 'Confirmar carga',
})

type Props = {
  batch: ImportBatch
  canReadDocuments: boolean
  runner: InvoicingAction
  /** Called with the id of the batch after the file was read again. It may be a new batch. */
  onReread: (id: string) => void
}

export function ImportActions({ batch, canReadDocuments, runner: { run, busy }, onReread }: Props) {
  const { id, version, state, ready, coverage } = batch

  async function reread() {
    onReread((await invoicingApi.importAction(id, 'refresh', { version })).id ?? id)
  }
  async function importBatch() {
    if (await confirmDialog(importConfirmationDialog(batch)))
      await invoicingApi.importAction(id, 'approve', { version, confirmed: true })
  }
  async function discard() {
    if (await confirmDialog(DISCARD_DIALOG)) await invoicingApi.importAction(id, 'cancel', { version })
  }

  return (
    <div className="flex flex-wrap gap-2 empty:hidden print:hidden">
      {canReadDocuments && state !== 'approved' && (
        <Button disabled={busy} onClick={() => run(reread)}>
          Revisar archivo nuevamente
        </Button>
      )}
      {state === 'preview' && (
        <Button variant="dark" disabled={busy || !ready || !coverage} onClick={() => run(importBatch)}>
          Cargar clientes y borradores
        </Button>
      )}
      {['preview', 'approved', 'blocked'].includes(state) && (
        <Button variant="danger" disabled={busy} onClick={() => run(discard)}>
          Descartar lote
        </Button>
      )}
    </div>
  )
}
