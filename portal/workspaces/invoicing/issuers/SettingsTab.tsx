import { useState } from 'react'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { PageRunner } from '../parts/useCardRunner.ts'
import { ArcaPlatform } from './access/ArcaPlatform.tsx'
import { IssuerSettings } from './IssuerSettings.tsx'
import { CompanyRegistration } from './registration/CompanyRegistration.tsx'

type Props = PageRunner & { setup: InvoicingSetup; registeredIssuer?: Issuer; onRegistered: (issuer: Issuer) => void }

export function SettingsTab({ setup, run, busy, registeredIssuer, onRegistered }: Props) {
  const [registeredBefore] = useState(registeredIssuer)
  const isNew = registeredIssuer !== registeredBefore
  // Until the setup is refetched, it does not contain the new issuer. Use the response to the registration until then.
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
