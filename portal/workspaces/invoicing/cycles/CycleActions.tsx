import type { ReactNode } from 'react'
import type { BillingCycle } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { describeExcludedVouchers, formatVoucherCount, issuerModeLabel } from '../bulk/labels.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { countProblems } from './CycleSummary.tsx'

const DISCARD_DIALOG = {
  title: 'Descartar este ciclo',
  message: 'Los borradores se conservan. No se emiten comprobantes por este paso.',
  confirm: 'Descartar ciclo',
  danger: true,
}

const cycleApprovalDialog = ({ counts, issuer, mode }: BillingCycle) => ({
  title: 'Autorizar ciclo de facturación',
  message: `Vamos a emitir ${formatVoucherCount(counts.ready)} de ${issuer} en ${issuerModeLabel(mode)}. ${describeExcludedVouchers(counts.exceptions, 'atención')} Volvemos a comprobar cada documento antes de emitir.`,
  confirm: 'Autorizar emisión',
})

type Props = {
  cycle: BillingCycle
  setup: InvoicingSetup
  runner: InvoicingAction
  /** The buttons that show the preliminary check and the closing report. */
  children: ReactNode
}

export function CycleActions({ cycle, setup, runner: { run, busy }, children }: Props) {
  const { id, version, state, counts, canRevise } = cycle

  async function approve() {
    if (await confirmDialog(cycleApprovalDialog(cycle)))
      await invoicingApi.cycleAction(id, 'approve', { version, confirmed: true })
  }
  async function discard() {
    if (await confirmDialog(DISCARD_DIALOG)) await invoicingApi.cycleAction(id, 'cancel', { version })
  }

  return (
    <>
      {state === 'ready' && setup.canEmit && (
        <ActionButton variant="dark" disabled={busy || !counts.ready} onClick={() => run(approve)}>
          {`Autorizar ${formatVoucherCount(counts.ready)}`}
        </ActionButton>
      )}
      {children}
      {setup.canExport && countProblems(cycle) > 0 && (
        <a href={invoicingApi.cycleExceptionsCsv(id)} target="_blank" rel="noreferrer" className={buttonVariants()}>
          <DownloadIcon />
          Exportar excepciones (CSV)
        </a>
      )}
      {canRevise && setup.canEdit && !counts.queued && (
        <>
          <ActionButton disabled={busy} onClick={() => run(() => invoicingApi.cycleAction(id, 'refresh', { version }))}>
            Revisar cambios
          </ActionButton>
          <ActionButton disabled={busy} onClick={() => run(discard)} className="text-bad">
            Descartar ciclo
          </ActionButton>
        </>
      )}
    </>
  )
}
