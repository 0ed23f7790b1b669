import { useState } from 'react'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { InvoicingAutomaticMail } from '../mail/InvoicingAutomaticMail.tsx'
import { InvoicingMailAccount } from '../mail/InvoicingMailAccount.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import { ConnectedSystems } from './ConnectedSystems.tsx'
import { CustomerRecipients } from './CustomerRecipients.tsx'

export function AutomationsTab({ setup }: { setup: InvoicingSetup }) {
  const [issuerId, setIssuerId] = useState<string>()
  const issuer = setup.issuers.find(({ id }) => id === issuerId) ?? setup.issuers[0]
  if (!setup.canConnect) {
    return (
      <Card>
        <EmptyState>Pedile a quien administra tu empresa que configure las automatizaciones.</EmptyState>
      </Card>
    )
  }
  return (
    <>
      <ConnectedSystems setup={setup} />
      <InvoicingMailAccount setup={setup} />
      {issuer && (
        <>
          <Field label="Envío por correo de la empresa" className="mt-2 @xl:max-w-80">
            <Select value={issuer.id} onChange={({ target }) => setIssuerId(target.value)}>
              {renderRecordOptions(setup.issuers)}
            </Select>
          </Field>
          <InvoicingAutomaticMail issuerId={issuer.id} setup={setup} />
        </>
      )}
      {setup.canSend && <CustomerRecipients setup={setup} />}
    </>
  )
}
