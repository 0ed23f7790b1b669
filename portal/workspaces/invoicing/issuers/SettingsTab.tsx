import { useState } from 'react'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { PageActionProps } from '../parts/useCardAction.ts'
import { ArcaPlatform } from './access/ArcaPlatform.tsx'
import { IssuerSettings } from './IssuerSettings.tsx'
import { CompanyRegistration } from './registration/CompanyRegistration.tsx'

type Props = PageActionProps & {
  setup: InvoicingSetup
  registeredIssuer?: Issuer
  onRegistered: (issuer: Issuer) => void
}

export function SettingsTab({ setup, run, busy, registeredIssuer, onRegistered }: Props) {
  const [registeredBefore] = useState(registeredIssuer)
  const isNew = registeredIssuer !== registeredBefore
  // The refetched setup will contain the new issuer. Until then, use the response to the registration.
  const newIssuer =
    setup.issuers.find(({ id }) => id === registeredIssuer?.id) ?? (isNew ? registeredIssuer : undefined)
  const initial = newIssuer ?? setup.issuers[0]
  return (
    <>
      {setup.canConnect && <CompanyRegistration setup={setup} onRegistered={onRegistered} />}
      {!setup.canConnect && !initial && (
        <EmptyState>Pedile a un administrador que configure la conexión de tu empresa.</EmptyState>
      )}
      {initial && <IssuerSettings setup={setup} run={run} busy={busy} initialIssuer={initial} isNew={isNew} />}
      {setup.isGlobalAdmin && <ArcaPlatform />}
    </>
  )
}
