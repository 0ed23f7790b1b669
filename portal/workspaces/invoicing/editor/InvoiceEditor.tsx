/*
 * Renders the form for one draft and hands the finished record to `onSave`. `useInvoiceForm` holds
 * the typed state, and the sections below read and change it through the one `form` object, while
 * the totals are computed anew on each render and passed down. On submit, the record goes to the
 * caller, or an error appears if the draft belongs to another company. As long as there are
 * changes, the same record is also offered for recovery under its request key.
 */
import { type FormEvent, useEffect, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { useSaveTextForRecovery } from '#kit/unsaved/recovery.ts'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { formatPointOfSale } from '../invoice/vouchers.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { VoucherHeading } from '../parts/VoucherHeading.tsx'
import { CustomerChoice } from './CustomerChoice.tsx'
import { FiscalFields } from './FiscalFields.tsx'
import { InvoiceFooterFields } from './InvoiceFooterFields.tsx'
import { InvoiceLines } from './InvoiceLines.tsx'
import { LivePreview } from './LivePreview.tsx'
import { invoiceRecoveryId } from './recovery.ts'
import { computeTypedTotals, fingerprintOf, toInvoiceDraft } from './typedInvoice.ts'
import { useInvoiceForm } from './useInvoiceForm.ts'

type Props = {
  /** The record to edit. Later values are ignored: to edit another record, render a new editor with another `key`. */
  initial: InvoiceDraft
  /** Whether `initial` contains recovered changes that the user has not saved yet. */
  unsaved?: boolean
  setup: InvoicingSetup
  busy: boolean
  onSave: (record: InvoiceDraft) => void
  onCancel: () => void
  onDirtyChange: (dirty: boolean) => void
}

/** The form for a draft. The user issues the invoice later, in `InvoiceSheet`. */
export function InvoiceEditor({ initial, unsaved = false, setup, busy, ...handlers }: Props) {
  const { onSave, onCancel, onDirtyChange } = handlers
  const form = useInvoiceForm(initial, setup)
  const { invoice, voucher, runner, isOfOtherCompany } = form
  // Taken out of `runner` so that the effect below can depend on this function alone and not on
  // the whole runner.
  const { dismiss } = runner
  // The initializer runs only at mount, so the fingerprint stays that of the starting values, and
  // each save or recovery text of this editor carries the same request key. Recovered changes keep
  // the key they came with, and with it their recovery id. Any other record starts with a new key,
  // even if it already has one.
  const [initialState] = useState(() => ({
    fingerprint: fingerprintOf(invoice),
    requestKey: (unsaved && initial.requestKey) || crypto.randomUUID(),
  }))
  // Typing a change and then undoing it makes the form clean again, because only the fingerprints
  // are compared. Recovered changes are part of the starting fingerprint, so comparing cannot
  // reveal them, and `unsaved` has to keep the form dirty.
  const dirty = unsaved || fingerprintOf(invoice) !== initialState.fingerprint
  // Runs at mount too, and again whenever the parent passes a new `onDirtyChange` function, so the
  // parent should keep that function stable.
  useEffect(() => onDirtyChange(dirty), [dirty, onDirtyChange])
  // The key comes after the spread, so it replaces any request key that the draft brings along.
  const buildRecord = () => ({ ...toInvoiceDraft(invoice), requestKey: initialState.requestKey })
  useSaveTextForRecovery(invoiceRecoveryId(initialState.requestKey), () => (dirty ? buildRecord() : undefined))

  // Remove the error about the wrong company as soon as the user has switched back.
  useEffect(() => {
    if (!isOfOtherCompany) dismiss()
  }, [isOfOtherCompany, dismiss])

  const totals = computeTypedTotals(invoice, voucher.letter)
  // Blocks saving and editing during a save by the parent as well as during an action of the
  // runner. The cancel button in the heading looks at `busy` alone, so the user can still leave
  // while the runner works.
  const disabled = busy || runner.busy
  const saveLabel = busy ? 'Guardando…' : 'Guardar y revisar'

  // Runs only after the browser has accepted the required fields and patterns, because the form
  // keeps native validation. The old message is dismissed first, so that an error shown here is
  // not removed again.
  function submitInvoiceDraft(event: FormEvent) {
    event.preventDefault()
    dismiss()
    if (isOfOtherCompany) runner.showError('Este comprobante es de otra empresa. Elegila arriba para guardarlo.')
    else onSave(buildRecord())
  }

  return (
    <form onSubmit={submitInvoiceDraft} className="grid grid-cols-1 gap-3.5">
      <VoucherHeading
        back={
          <ActionButton type="button" variant="ghost" onClick={onCancel} className="-ml-1 px-2 text-muted">
            <ArrowLeftIcon />
            Comprobantes
          </ActionButton>
        }
        letter={voucher.letter}
        title={invoice.id ? 'Editar comprobante' : 'Nuevo comprobante'}
        facts={joinWithDots(
          voucher.name,
          `PV ${formatPointOfSale(form.pointOfSale)}`,
          form.issuer?.mode === 'homologation' && 'Homologación',
        )}
      >
        <Button variant="ghost" disabled={busy} onClick={onCancel}>
          Cancelar
        </Button>
        <Button type="submit" variant="dark" disabled={disabled}>
          {saveLabel}
        </Button>
      </VoucherHeading>
      <ActionOutcome {...runner} />
      <fieldset
        disabled={disabled}
        className="grid min-w-0 @5xl:grid-cols-[minmax(0,1fr)_19rem] grid-cols-1 items-start gap-3.5"
      >
        <div className="@container grid grid-cols-1 gap-3.5">
          <TitledCard title="Destinatario y datos fiscales">
            <div className="grid grid-cols-1 gap-4 px-4.5 pt-1 pb-4.5">
              <CustomerChoice form={form} />
              <FiscalFields form={form} />
            </div>
          </TitledCard>
          <InvoiceLines form={form} totals={totals} />
          <InvoiceFooterFields form={form} totalCents={totals.totalCents} />
        </div>
        <LivePreview form={form} totals={totals}>
          <Button type="submit" variant="dark">
            {saveLabel}
          </Button>
          <Button variant="ghost" onClick={onCancel} className="text-muted">
            Descartar y volver
          </Button>
        </LivePreview>
      </fieldset>
    </form>
  )
}
