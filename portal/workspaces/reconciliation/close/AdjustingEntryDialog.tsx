import { type SubmitEvent, useId } from 'react'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { useDraft } from '#kit/fields/useDraft.ts'
import { formatDate } from '#locale/formatDates.ts'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { exceptionDescription } from './exceptionColumns.tsx'
import type { Adjustment, PeriodCloseActions } from './usePeriodCloseActions.ts'

type Props = {
  item: ReconciliationException
  /**
   * Whether the entry is already in the books, according to the last response. A colleague may have posted it, or an
   * earlier request whose response was lost.
   */
  posted: boolean
  draft: ReturnType<typeof useDraft<Adjustment>>
  actions: PeriodCloseActions
  onClose: () => void
  findFallbackFocus: () => HTMLElement | undefined
}

export function AdjustingEntryDialog({ item, posted, draft, actions, onClose, findFallbackFocus }: Props) {
  const t = useReconciliationTexts()
  const formId = useId()
  const { writes } = actions
  const { values } = draft
  const ready = Boolean(values.cuentaBanco.trim() && values.cuentaContrapartida.trim()) && !posted && !writes.busy

  async function post(event: SubmitEvent) {
    event.preventDefault()
    if (ready && (await actions.adjust(item, values))) onClose()
  }

  return (
    <Dialog
      title={t.pair('Generar asiento de ajuste en Libros', 'Post adjusting entry in Ledger')}
      subtitle={`${exceptionDescription(item, t)} · ${actions.formatCents(item.importeCentavos)} (${formatDate(item.fecha)})`}
      onClose={() => writes.busy || onClose()}
      findFallbackFocus={findFallbackFocus}
      outcome={
        posted ? (
          <ActionLine notice={t.pair('Asiento contabilizado', 'Entry posted')} />
        ) : (
          <WriteResultAlert writes={writes} />
        )
      }
      footer={
        <>
          <Button variant="ghost" disabled={writes.busy} onClick={onClose}>
            {t.pair('Cancelar', 'Cancel')}
          </Button>
          <Button type="submit" form={formId} disabled={!ready} variant="dark">
            {writes.busy ? t.pair('Contabilizando…', 'Posting…') : t.pair('Contabilizar asiento', 'Post entry')}
          </Button>
        </>
      }
    >
      <form id={formId} onSubmit={post} className="grid grid-cols-1 gap-4">
        <Field
          required
          label={t.pair(
            'Cuenta bancaria (código o nombre en plan de cuentas)',
            'Bank account (code or name in chart of accounts)',
          )}
        >
          <TextInput autoFocus placeholder="Ej. 1.1.1.02 o Banco Galicia" {...draft.field('cuentaBanco')} />
        </Field>
        <Field
          required
          label={t.pair(
            'Cuenta de contrapartida (gasto bancario, impuesto, intereses…)',
            'Offset account (bank fee, tax, interest…)',
          )}
        >
          <TextInput placeholder="Ej. 5.2.1.01 o Gastos Bancarios" {...draft.field('cuentaContrapartida')} />
        </Field>
        <Field label={t.pair('Concepto / glosa', 'Memo / description')}>
          <TextInput {...draft.field('glosa')} />
        </Field>
      </form>
    </Dialog>
  )
}
