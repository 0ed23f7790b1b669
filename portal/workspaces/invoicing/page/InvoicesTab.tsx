import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { RecoveredWork } from '../../shared/forms/RecoveredWork.tsx'
import { InvoiceEditor } from '../editor/InvoiceEditor.tsx'
import { INVOICE_RECOVERY } from '../editor/recovery.ts'
import { useSaveDraft } from '../editor/saveDraft.ts'
import { belongsToOtherCompany } from '../editor/useInvoiceForm.ts'
import { BulkCreditNotesForm } from '../list/BulkCreditNotesForm.tsx'
import { InvoiceList } from '../list/InvoiceList.tsx'
import { InvoiceLoader } from '../sheet/InvoiceLoader.tsx'
import type { InvoicingPageState } from './useInvoicingPage.ts'

/** Shows the editor if it is open, otherwise the invoice in the URL, and otherwise the list. */
export function InvoicesTab({ page, setup }: { page: InvoicingPageState; setup: InvoicingSetup }) {
  const { vouchers, bulk, editing, invoiceId, navigation } = page
  const { run, busy, running } = page.runner
  const saveDraft = useSaveDraft()

  if (editing) {
    const save = (record: InvoiceDraft) =>
      run(async () =>
        navigation.showSaved(await navigation.trackSave(saveDraft(record, { mayBeStored: editing.unsaved }))),
      )
    return (
      <InvoiceEditor
        initial={editing.record}
        unsaved={editing.unsaved}
        setup={setup}
        busy={busy}
        onSave={save}
        // If the user has switched the company, the server no longer returns this draft, so open the list.
        onCancel={() =>
          belongsToOtherCompany(editing.record, setup) ? navigation.openTab('invoices') : navigation.cancel(editing)
        }
        onDirtyChange={navigation.setDirty}
      />
    )
  }
  const recoveredWork = setup.canEdit && <RecoveredWork kind={INVOICE_RECOVERY} onContinue={navigation.resume} />
  if (invoiceId) {
    return (
      <>
        {recoveredWork}
        <InvoiceLoader
          id={invoiceId}
          setup={setup}
          run={run}
          busy={busy}
          running={running}
          onBack={() => page.openTab('invoices')}
          // Run the leave check here, because the router runs it only when the URL changes.
          onEdit={(invoice) => void closeFormsAfterConfirmation('page', () => navigation.edit(invoice))}
          onDuplicate={navigation.duplicate}
          onNote={(note) => navigation.editNote(note, invoiceId)}
        />
      </>
    )
  }

  const { creditNotes } = bulk
  return (
    <>
      {recoveredWork}
      {creditNotes.openCount > 0 && (
        <BulkCreditNotesForm
          key={creditNotes.openCount}
          {...creditNotes}
          count={vouchers.selected.length}
          busy={busy}
        />
      )}
      <InvoiceList
        setup={setup}
        vouchers={vouchers}
        stateCounts={page.overview.data?.states}
        busy={busy}
        onSend={bulk.send}
        onBulkCreditNotes={creditNotes.open}
        onOpen={navigation.openInvoice}
        onDuplicate={navigation.duplicate}
      />
    </>
  )
}
