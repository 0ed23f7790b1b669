import { useDeferredValue, useState } from 'react'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { ContractToSave, RecurringContract } from '#core/api/invoicing/recurringRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { ListAndDetail, useIsWideWindow } from '../parts/ListAndDetail.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { useSelectedRecord } from '../parts/useSelectedRecord.ts'
import { ContractActions } from './ContractActions.tsx'
import { ContractDetail } from './ContractDetail.tsx'
import { ContractForm } from './ContractForm.tsx'
import { ContractList, useContracts } from './ContractList.tsx'

// Shown after a lost response. If the user changed the values before saving again, the server could create a second
// contract, and the customer would be billed twice.
const RETRY_UNCHANGED_ADVICE =
  'Quizás el abono ya se guardó. Guardalo de nuevo sin cambiar nada: si ya estaba, no se duplica.'

type Props = {
  setup: InvoicingSetup
  onInvoice: (id: string) => void
  /** Limits the list and the base invoices to this customer. */
  customerId?: string
}

function Contracts({ setup, onInvoice, customerId }: Props) {
  const runner = useInvoicingAction()
  const [search, setSearch] = useState({ q: '', page: 1 })
  const contracts = useContracts({ ...useDeferredValue(search), customer: customerId })
  const choice = useSelectedRecord()
  // The open form, if any. `initial` is undefined for a new contract.
  const [form, setForm] = useState<{ initial?: RecurringContract }>()
  // A customer's sheet needs a wider window, because the list of customers is next to it.
  const sideBySide = useIsWideWindow(customerId ? 1680 : undefined)
  const canManage = setup.canEdit && setup.canSchedule
  const containerProps = {
    ref: useFocusAfterViewChange<HTMLDivElement>(form ? 'form' : 'list'),
    tabIndex: -1,
    className: 'grid grid-cols-1 gap-3.5 outline-none',
  }

  const firstId = contracts.data?.items[0]?.id
  if (sideBySide && firstId && !choice.id && !form) choice.choose(firstId)

  function showForm(next: typeof form) {
    runner.dismiss()
    setForm(next)
  }
  function choose(id: string) {
    runner.dismiss()
    choice.choose(id)
  }
  async function save(contract: ContractToSave) {
    const saveAndSelect = async () => choice.choose((await invoicingApi.saveContract(contract)).id)
    const saved = await runner.run(saveAndSelect, { advice: RETRY_UNCHANGED_ADVICE, safeToRepeat: true })
    if (saved) setForm(undefined)
  }

  if (form) {
    return (
      <div {...containerProps}>
        <ActionOutcome {...runner} />
        <ContractForm
          initial={form.initial}
          setup={setup}
          customerId={customerId}
          busy={runner.busy}
          onCancel={() => showForm(undefined)}
          onSave={save}
        />
      </div>
    )
  }
  const renderActions = (contract: RecurringContract) =>
    canManage && (
      <ContractActions
        contract={contract}
        canEmit={setup.canEmit}
        runner={runner}
        onEdit={() => showForm({ initial: contract })}
      />
    )
  return (
    <div {...containerProps}>
      <div
        hidden={!sideBySide && Boolean(choice.id)}
        className="flex flex-wrap items-center justify-between gap-2 print:hidden"
      >
        <SearchBox
          label="Buscar contratos"
          placeholder="Buscar cliente, contrato o referencia…"
          value={search.q}
          onChange={(q) => setSearch({ q, page: 1 })}
          className="max-w-85 flex-1 basis-44"
        />
        {canManage && (
          <ActionButton variant="dark" disabled={runner.busy} onClick={() => showForm({})}>
            <PlusIcon />
            Nuevo abono
          </ActionButton>
        )}
      </div>
      <ActionOutcome {...runner} />
      <ListAndDetail
        choice={choice}
        sideBySide={sideBySide}
        listWidth={340}
        backLabel="Volver a los abonos"
        placeholder="Elegí un abono para ver su vigencia, la próxima factura y los comprobantes de cada período."
        list={
          <ContractList
            contracts={contracts}
            chosenId={choice.id}
            page={search.page}
            onChoose={choose}
            onPage={(page) => setSearch({ ...search, page })}
          />
        }
      >
        {(id) => <ContractDetail id={id} onInvoice={onInvoice} renderActions={renderActions} />}
      </ListAndDetail>
    </div>
  )
}

/** The key resets the view for another customer, so that no selection or form of the previous one stays. */
export const RecurringContracts = (props: Props) => <Contracts key={props.customerId} {...props} />
