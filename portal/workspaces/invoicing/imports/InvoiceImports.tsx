/*
 * Joins the form that prepares an import, the list of batches and the detail of the chosen one.
 * They share one action runner and one selection: preparing a batch, clicking in the list and
 * rereading a file all end in `choice.choose`.
 */
import { useSearchParams } from 'react-router'
import type { ImportBatch, NewImport } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { ListAndDetail, useIsWideWindow } from '../parts/ListAndDetail.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { useSelectedRecord } from '../parts/useSelectedRecord.ts'
import { ImportActions } from './ImportActions.tsx'
import { ImportDetail } from './ImportDetail.tsx'
import { ImportForm } from './ImportForm.tsx'
import { ImportList } from './ImportList.tsx'

type Props = { setup: InvoicingSetup; onInvoice: (id: string) => void }

function ImportListAndDetail({ setup, onInvoice, initialId }: Props & { initialId: string | null }) {
  const { canEdit, canReadDocuments } = setup
  const runner = useInvoicingAction()
  const choice = useSelectedRecord(initialId)
  const sideBySide = useIsWideWindow()

  // Chooses the batch inside the action, after the server has returned its id, so a failed request
  // leaves the selection as it was.
  const prepare = (batch: NewImport) =>
    runner.run(async () => choice.choose((await invoicingApi.prepareImport(batch)).id), { name: 'prepare' })
  // Dismisses first, so that the outcome of an action on one batch does not stay above another.
  function choose(id: string) {
    runner.dismiss()
    choice.choose(id)
  }
  // A function, because the actions need both the batch that the detail passes in and the runner
  // that lives here.
  const renderActions = (batch: ImportBatch) =>
    canEdit && (
      <ImportActions batch={batch} canReadDocuments={canReadDocuments} runner={runner} onReread={choice.choose} />
    )

  // The form needs both permissions, while the batch actions need only `canEdit` and receive the
  // other as a prop. The form holds the main action only until a batch is chosen.
  return (
    <>
      {canEdit && canReadDocuments && (
        <ImportForm setup={setup} busy={runner.busy} isMainAction={!choice.id} onPrepare={prepare} />
      )}
      <ActionOutcome {...runner} />
      <ListAndDetail
        choice={choice}
        busy={runner.busy}
        sideBySide={sideBySide}
        listWidth={280}
        backLabel="Volver a las importaciones"
        placeholder="Elegí un lote para revisar sus clientes y comprobantes."
        list={<ImportList chosenId={choice.id} onChoose={choose} />}
      >
        {(id) => <ImportDetail id={id} types={setup.types} onInvoice={onInvoice} renderActions={renderActions} />}
      </ListAndDetail>
    </>
  )
}

/**
 * Opens the batch whose id is in the URL. The key resets the tab when a link opens another batch, for example a link
 * from the assistant.
 */
export function InvoiceImports(props: Props) {
  const id = useSearchParams()[0].get('import')
  return <ImportListAndDetail key={id} initialId={id} {...props} />
}
