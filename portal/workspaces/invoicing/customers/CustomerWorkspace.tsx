import { useId, useState } from 'react'
import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import type { Customer, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'
import { RecurringContracts } from '../contracts/RecurringContracts.tsx'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { CustomerCurrentAccount } from './CustomerCurrentAccount.tsx'
import { CustomerHeader } from './CustomerHeader.tsx'
import { CustomerHistory } from './CustomerHistory.tsx'
import { CustomerVouchers } from './CustomerVouchers.tsx'
import { CustomerCrmView } from './crm/CustomerCrmView.tsx'
import { OtherRecipientWarning } from './OtherRecipientWarning.tsx'
import { ProfileFields } from './ProfileFields.tsx'
import { CONTACTS, RepeatedFields, SITES } from './RepeatedFields.tsx'
import { useCustomerSheetForm } from './useCustomerSheetForm.ts'

export type CustomerSheetNavigation = {
  setup: InvoicingSetup
  onInvoice: (id: string) => void
  onNewInvoice: (customer: Customer) => void
}

type Props = CustomerSheetNavigation & { sheet: CustomerSheet; onCreated?: (id: string) => void }

export function CustomerWorkspace({ sheet, setup, onCreated, onInvoice, onNewInvoice }: Props) {
  const [tab, setTab] = useState('profile')
  const form = useCustomerSheetForm(sheet, (id) => (onCreated ? onCreated(id) : setTab('profile')))
  const { typed, runner, changeProfile } = form
  const { contacts, sites } = typed.profile
  const { id, name } = sheet.customer
  const { canEdit } = setup
  const formId = useId()
  const locked = !canEdit || runner.busy

  const formTabs: ViewTab[] = [
    { value: 'profile', label: 'Datos' },
    { value: 'contacts', label: 'Contactos', count: contacts.length },
    { value: 'sites', label: 'Sedes', count: sites.length },
  ]
  const savedTabs: ViewTab[] = [
    { value: 'crm360', label: 'CRM 360°' },
    { value: 'balance', label: 'Cuenta corriente' },
    { value: 'documents', label: 'Comprobantes' },
    { value: 'contracts', label: 'Abonos' },
    { value: 'history', label: 'Historial', count: sheet.history.length },
  ]
  const showsForm = formTabs.some(({ value }) => value === tab)

  return (
    <>
      <CustomerHeader sheet={sheet} typed={typed}>
        {canEdit && id && typed.customer.active && (
          <Button disabled={runner.busy} onClick={() => form.leave.ask(() => onNewInvoice(sheet.customer))}>
            Preparar comprobante
          </Button>
        )}
        {canEdit && showsForm && (
          <Button type="submit" form={formId} variant="dark" aria-disabled={runner.busy}>
            {runner.busy ? 'Guardando…' : 'Guardar ficha'}
          </Button>
        )}
      </CustomerHeader>
      {form.outdated && (
        <Warning role="status">
          Esta ficha cambió mientras la editabas. Lo que escribiste sigue acá, sin guardar.
          <InlineAction onClick={form.loadNewest}>Descartarlo y cargar la ficha nueva</InlineAction>
        </Warning>
      )}
      <ActionOutcome {...runner} />
      {form.mailChanged && <OtherRecipientWarning customer={sheet.customer} />}
      <div className="print:hidden">
        <ViewTabs
          label="Ficha del cliente"
          overflow="scroll"
          idBase="customer"
          items={id ? [...formTabs, ...savedTabs] : formTabs}
          value={tab}
          onChange={setTab}
        />
      </div>
      <div
        role="tabpanel"
        id="customer-panel"
        aria-labelledby={`customer-tab-${tab}`}
        className="grid grid-cols-1 gap-3.5"
      >
        {showsForm && (
          // Switch off the browser's validation, because it only checks the fields of the open tab. The server
          // validates the whole sheet.
          <form
            id={formId}
            noValidate
            onSubmit={(event) => {
              event.preventDefault()
              // Focus the button. The fields are disabled while saving, so a field in which the user has pressed Enter
              // would lose the focus.
              event.nativeEvent.submitter?.focus()
              void form.save()
            }}
          >
            <fieldset disabled={locked} className="min-w-0">
              {tab === 'profile' && <ProfileFields form={form} locked={locked} />}
              {tab === 'contacts' && (
                <RepeatedFields
                  {...CONTACTS}
                  rows={contacts}
                  canEdit={canEdit}
                  onChange={(contacts) => changeProfile({ contacts })}
                />
              )}
              {tab === 'sites' && (
                <RepeatedFields
                  {...SITES}
                  rows={sites}
                  canEdit={canEdit}
                  onChange={(sites) => changeProfile({ sites })}
                />
              )}
            </fieldset>
          </form>
        )}
        <KeepMounted visible={tab === 'crm360'}>
          <ErrorBoundary>
            <CustomerCrmView customerId={id} customerName={name} onInvoice={onInvoice} />
          </ErrorBoundary>
        </KeepMounted>
        <KeepMounted visible={tab === 'contracts'}>
          <ErrorBoundary>
            <RecurringContracts setup={setup} customerId={id} onInvoice={onInvoice} />
          </ErrorBoundary>
        </KeepMounted>
        <ErrorBoundary key={tab}>
          {tab === 'balance' && <CustomerCurrentAccount balances={sheet.balances} />}
          {tab === 'documents' && <CustomerVouchers customer={typed.customer} setup={setup} onInvoice={onInvoice} />}
          {tab === 'history' && <CustomerHistory history={sheet.history} />}
        </ErrorBoundary>
      </div>
    </>
  )
}
