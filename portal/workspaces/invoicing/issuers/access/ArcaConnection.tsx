import type { ArcaConnectionState } from '#core/api/invoicing/issuerRecords.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { FetchError } from '../../parts/FetchError.tsx'
import { ButtonRow } from '../../parts/Form.tsx'
import type { PageActionProps } from '../../parts/useCardAction.ts'
import { WorkspaceCard } from '../../parts/WorkspaceCard.tsx'
import { modeStatusLabel } from '../issuerLabels.ts'
import { ChangeArcaAccessButton } from './ArcaLinks.tsx'
import { CertificateSteps } from './CertificateSteps.tsx'
import { DelegationSteps } from './DelegationSteps.tsx'
import { useArcaConnectionState } from './queries.ts'

const DELEGATION = {
  title: 'Autorización a BRIVOK',
  Steps: DelegationSteps,
  noPermissionText: 'Pedile a un administrador que compruebe la autorización.',
  statusText: ({ verification }: ArcaConnectionState) =>
    verification?.ready ? 'Acceso y punto de venta comprobados' : 'Autorización pendiente de comprobar',
}

const CERTIFICATE = {
  title: 'Conexión con ARCA / AFIP',
  Steps: CertificateSteps,
  noPermissionText: 'Pedile a un administrador que configure la conexión de tu empresa.',
  statusText({ verification, certificate, hasRequest }: ArcaConnectionState) {
    if (verification?.ready) return 'Acceso comprobado'
    if (certificate) return 'Certificado cargado'
    return hasRequest ? 'Solicitud pendiente' : 'Sin conectar'
  },
}

export function ArcaConnection({
  issuer,
  canConnect,
  ...page
}: PageActionProps & { issuer: Issuer; canConnect: boolean }) {
  const { title, Steps, noPermissionText, statusText } =
    issuer.connectionType === 'delegation' ? DELEGATION : CERTIFICATE
  const query = useArcaConnectionState(issuer, canConnect)
  // If refetching fails, do not show the old state, because the last action may have changed it.
  const state = query.error ? undefined : query.data
  const unknownStatus = query.error ? 'Estado desconocido' : 'Consultando el estado…'
  return (
    <WorkspaceCard icon={ShieldCheckIcon} title={title}>
      <p role="status" className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        {modeStatusLabel(issuer.mode)}
        {/* Without this permission the state is not fetched, so the card must not say "Sin conectar". */}
        {canConnect && (
          <Pill tone={state?.verification?.ready ? 'ok' : state ? 'warn' : 'neutral'}>
            {state ? statusText(state) : unknownStatus}
          </Pill>
        )}
      </p>
      {canConnect ? (
        <>
          <ButtonRow>
            <ChangeArcaAccessButton />
          </ButtonRow>
          <FetchError query={query} />
          <Steps issuer={issuer} state={state} {...page} />
        </>
      ) : (
        <p className="text-muted">{noPermissionText}</p>
      )}
    </WorkspaceCard>
  )
}
