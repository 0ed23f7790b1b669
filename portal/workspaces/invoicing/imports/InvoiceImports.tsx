import { useSearchParams } from 'react-router'
import type { ImportBatch, NewImport } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { ListAndDetail, useSideBySide } from '../parts/ListAndDetail.tsx'
import { useInvoicingRunner } from '../parts/useInvoicingRunner.ts'
import { useSelectedRecord } from '../parts/useSelectedRecord.ts'
import { ImportActions } from './ImportActions.tsx'
import { ImportDetail } from './ImportDetail.tsx'
import { ImportForm } from './ImportForm.tsx'
import { ImportList } from './ImportList.tsx'

type Props = { setup: InvoicingSetup; onInvoice: (id: string) => void }

function Imports({ setup, onInvoice, initialId }: Props & { initialId: string | null }) {
  const { canEdit, canReadDocuments } = setup
  const runner = useInvoicingRunner()
  const choice = useSelectedRecord(initialId)
  const sideBySide = useSideBySide()

  const prepare = (batch: NewImport) =>
    runner.run(async () => choice.choose((await invoicingApi.prepareImport(batch)).id), { name: 'prepare' })
  function choose(id: string) {
    runner.dismiss()
    choice.choose(id)
  }
  const renderActions = (batch: ImportBatch) =>
    canEdit && (
      <ImportActions batch={batch} canReadDocuments={canReadDocuments} runner={runner} onReread={choice.choose} />
    )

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

/** Opens the batch in the URL. A link to another batch remounts the tab, for example one from the assistant. */
export function InvoiceImports(props: Props) {
  const id = useSearchParams()[0].get('import')
  return <Imports key={id} initialId={id} {...props} />
}
