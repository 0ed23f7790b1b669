import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { leaveForms } from '#kit/fields/useLeaveCheck.ts'
import { RecoveredWork } from '../../shared/forms/RecoveredWork.tsx'
import { InvoiceEditor } from '../editor/InvoiceEditor.tsx'
import { INVOICE_RECOVERY } from '../editor/recovery.ts'
import { useSaveDraft } from '../editor/saveDraft.ts'
import { isOfOtherCompany } from '../editor/useInvoiceForm.ts'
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
        // After a company switch, the sheet of the draft could not be loaded, so open the list.
        onCancel={() =>
          isOfOtherCompany(editing.record, setup) ? navigation.openTab('invoices') : navigation.cancel(editing)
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
          // Run the leave check here. The router does not, because the URL stays the same.
          onEdit={(invoice) => void leaveForms('page', () => navigation.edit(invoice))}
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
