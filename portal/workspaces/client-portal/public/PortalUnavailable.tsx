// The messages that replace the account while it is loading, or if the link or the connection does not work.
import type { ReactNode } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { PageHeading } from '#core/ui/PageHeading.tsx'
import { AlertsIcon, ArrowPathIcon } from '#locale/brivokUiIcons.ts'

export const PortalLoadingMessage = () => (
  <p role="status" className="m-auto text-muted">
    Cargando portal…
  </p>
)

function PortalAlert({ title, text, children }: { title: string; text: string; children?: ReactNode }) {
  return (
    <Card role="alert" className="m-auto grid max-w-sm justify-items-center gap-2 px-6 py-8 text-center">
      <AlertsIcon className="size-8 text-warn" />
      <PageHeading className="text-heading">{title}</PageHeading>
      <p className="text-muted">{text}</p>
      {children}
    </Card>
  )
}

export const LinkUnavailableMessage = () => (
  <PortalAlert
    title="Enlace no disponible"
    text="Este enlace de portal venció o fue revocado. Pedile a la empresa un enlace actualizado."
  />
)

export const PortalOutageMessage = ({ onRetry }: { onRetry: () => unknown }) => (
  <PortalAlert title="No pudimos abrir el portal" text="Revisá tu conexión o probá de nuevo en unos minutos.">
    <Button variant="dark" className="mt-2" onClick={() => onRetry()}>
      <ArrowPathIcon />
      Volver a intentar
    </Button>
  </PortalAlert>
)
