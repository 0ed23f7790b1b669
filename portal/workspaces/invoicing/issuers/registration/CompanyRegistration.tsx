import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { CompaniesIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { WorkspaceCard } from '../../parts/WorkspaceCard.tsx'
import { CompanyDiscovery } from './CompanyDiscovery.tsx'
import { CompanyLookup } from './CompanyLookup.tsx'
import { RegistrationForm } from './RegistrationForm.tsx'
import { useCompanyRegistration } from './useCompanyRegistration.ts'

type Props = { setup: InvoicingSetup; onRegistered: (issuer: Issuer) => void }

export function CompanyRegistration({ setup, onRegistered }: Props) {
  const hasIssuers = setup.issuers.length > 0
  const [open, setOpen] = useState(!hasIssuers)
  const box = useRef<HTMLDivElement>(null)
  const registration = useCompanyRegistration(
    (issuer) => {
      toggle()
      onRegistered(issuer)
    },
    () => setOpen(true),
  )

  /**
   * Opens or closes the registration. The clicked button disappears, so this focuses the first button of the new
   * content.
   */
  function toggle() {
    flushSync(() => setOpen(!open))
    box.current?.querySelector('button')?.focus()
  }

  return (
    <div ref={box} className="print:hidden">
      {open ? (
        <WorkspaceCard icon={CompaniesIcon} title="Registrá tu empresa">
          <p className="flex flex-wrap gap-2">
            <Pill tone="accent">1. Empresa</Pill>
            <Pill>2. Datos fiscales</Pill>
            <Pill>3. Conexión y revisión</Pill>
          </p>
          <CompanyDiscovery registration={registration} />
          <CompanyLookup registration={registration} />
          <RegistrationForm
            registration={registration}
            canEdit={setup.canEdit}
            onCancel={hasIssuers ? toggle : undefined}
          />
        </WorkspaceCard>
      ) : (
        <Button onClick={toggle}>
          <PlusIcon />
          Registrar otra empresa
        </Button>
      )}
    </div>
  )
}
