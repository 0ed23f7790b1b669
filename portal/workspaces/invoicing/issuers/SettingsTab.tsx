import { useState } from 'react'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { PageRunner } from '../parts/useCardRunner.ts'
import { ArcaPlatform } from './access/ArcaPlatform.tsx'
import { IssuerSettings } from './IssuerSettings.tsx'
import { CompanyRegistration } from './registration/CompanyRegistration.tsx'

type Props = PageRunner & { setup: InvoicingSetup; registered?: Issuer; onRegistered: (issuer: Issuer) => void }

export function SettingsTab({ setup, run, busy, registered, onRegistered }: Props) {
  const [registeredEarlier] = useState(registered)
  const isFresh = registered !== registeredEarlier
  // The setup may be slower than the registration's own answer.
  const initial = setup.issuers.find(({ id }) => id === registered?.id) ?? (isFresh ? registered : setup.issuers[0])
  return (
    <>
      {setup.canConnect && <CompanyRegistration setup={setup} onRegistered={onRegistered} />}
      {!setup.canConnect && !initial && (
        <EmptyState>Pedile a un administrador que configure la conexión de tu empresa.</EmptyState>
      )}
      {initial && (
        <IssuerSettings
          key={registered?.id}
          setup={setup}
          run={run}
          busy={busy}
          initialIssuer={initial}
          justRegistered={isFresh}
        />
      )}
      {setup.isGlobalAdmin && <ArcaPlatform />}
    </>
  )
}
