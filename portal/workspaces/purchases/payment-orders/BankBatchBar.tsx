import { useRef } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { saveFile } from '#kit/download.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { CbuInput } from '../../shared/forms/CbuInput.tsx'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { useResetOnCompanyChange } from '../../shared/forms/useResetOnCompanyChange.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { BANK_BATCH_FORMATS } from '../labels.ts'
import { purchasesApi } from '../purchasesApi.ts'
import type { BankBatch, BankBatchRequest } from '../records.ts'
import { acceptBankAccounts, changedAccountsDialog } from './paymentOrderSteps.ts'
import type { BatchSelection } from './useBatchSelection.ts'

const FIELD_CLASSES = 'h-8 rounded-compact text-compact @max-xl:w-full'

/**
 * The bar for creating a bank file. It sticks below the tabs, so that it stays visible while the user selects orders
 * further down. Without a selection it renders nothing, but must stay mounted to keep the format and the account.
 */
export function BankBatchBar({ selection, writes }: { selection: BatchSelection; writes: Writes }) {
  const { ids, duplicateCount, clear } = selection
  const draft = useDraft(
    { formato: 'interbanking' as BankBatchRequest['formato'], cbuOrigen: '' },
    { warnOnLeave: false },
  )
  useResetOnCompanyChange(() => draft.fill({ cbuOrigen: '' }))
  const bar = useRef<HTMLDivElement>(null)
  const { formato } = draft.values
  const hasSourceAccount = formato !== 'csv_estandar'
  if (!ids.length) return null

  async function createAndSaveBatch() {
    await selection.assertStillOwed()
    const cbuOrigen = (hasSourceAccount && draft.values.cbuOrigen.trim()) || undefined
    const batch = await purchasesApi.generarLoteBancario({ paymentOrderIds: ids, formato, cbuOrigen })
    saveFile(batch.contenido, batch.filename, batch.mime)
    return batch
  }

  function successMessage({ cantidad, totalNetoCentavos, moneda }: BankBatch) {
    const saved = `Lote ${BANK_BATCH_FORMATS[formato]} descargado (${pluralize(cantidad, 'transferencia', 'transferencias')} por ${centsToMoney(totalNetoCentavos, moneda)}).`
    const hasUnpaid = selection.chosen.some(({ estado }) => estado !== 'pagada')
    return hasUnpaid ? `${saved} Después de pagar, marcá cada orden como pagada, para no pagarla dos veces.` : saved
  }

  async function confirmAndDownload() {
    // Check the typed account here, because the browser checks only fields that are part of a form.
    if (bar.current?.querySelector('input')?.reportValidity() === false) return
    const dialog = changedAccountsDialog(selection.chosen, 'Descargar de todos modos')
    if (dialog && !(await confirmDialog(dialog))) return
    acceptBankAccounts(selection.chosen)
    await writes.run('batch', createAndSaveBatch, successMessage)
  }

  return (
    <Card
      ref={bar}
      className="sticky top-(--bar-height) z-9 flex shadow-float! flex-wrap items-center gap-2 px-4.5 py-3 print:hidden"
    >
      <div role="status" className="grid min-h-10 grow basis-80 content-center">
        <p className="font-semibold">
          {pluralize(ids.length, 'orden seleccionada', 'órdenes seleccionadas')} para lote bancario
        </p>
        {duplicateCount > 0 && (
          <p className="text-note text-warn">
            {pluralize(
              duplicateCount,
              'supera lo que se debe y podría pagarse dos veces',
              'superan lo que se debe y podrían pagarse dos veces',
            )}
            .
            <InlineAction onClick={selection.removeDuplicates}>
              {duplicateCount === 1 ? 'Quitarla' : 'Quitarlas'}
            </InlineAction>
          </p>
        )}
      </div>
      <LabelSelect
        aria-label="Formato del lote"
        labels={BANK_BATCH_FORMATS}
        {...draft.choice('formato')}
        className={`field w-48 ${FIELD_CLASSES}`}
      />
      {hasSourceAccount && (
        <CbuInput
          aria-label="CBU origen (opcional)"
          placeholder="CBU origen (opcional)"
          {...draft.field('cbuOrigen')}
          className={`figures w-54 ${FIELD_CLASSES}`}
        />
      )}
      <div className="flex gap-2">
        <WriteButton compact writes={writes} name="batch" busyLabel="Generando…" onClick={confirmAndDownload}>
          <DownloadIcon />
          Descargar lote
        </WriteButton>
        <ActionButton variant="ghost" onClick={clear}>
          Limpiar
        </ActionButton>
      </div>
    </Card>
  )
}
