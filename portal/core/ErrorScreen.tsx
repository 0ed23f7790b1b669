import { useEffect, useState } from 'react'
import { reportPresentationProblem } from './presentationReport.ts'
import { useApplyLastTheme } from './theme/useApplyLastTheme.ts'
import { ActionButton } from './ui/Button.tsx'
import { Card } from './ui/Card.tsx'
import { PageHeading } from './ui/PageHeading.tsx'

/** The parts of the portal that an error report may name. */
const ERROR_SURFACES = [
  'application',
  'facturacion',
  'conciliacion',
  'correo',
  'bancos',
  'servicios',
  'chat',
  'tablero',
]
const SHORT_SEGMENTS = new Map([
  ['c', 'chat'],
  ['s', 'tablero'],
])

/** Returns the name of the part of the portal to which a path belongs, for the error report. */
function portalAreaOf(pathname: string): string {
  const segment = pathname.split('/')[1] ?? ''
  return SHORT_SEGMENTS.get(segment) ?? (ERROR_SURFACES.includes(segment) ? segment : 'application')
}

const reload = () => location.reload()

/** Tells the user that a screen failed to load or render, and reports that to the server. */
export function ScreenErrorCard({ loadAgain = reload }: { loadAgain?: () => unknown }) {
  const [accepted, setAccepted] = useState(false)
  useEffect(() => {
    void reportPresentationProblem('screen', portalAreaOf(location.pathname)).then(setAccepted)
  }, [])

  return (
    <Card role="alert" className="w-full max-w-md p-7">
      <PageHeading className="text-heading">No pudimos mostrar esta pantalla</PageHeading>
      <p className="mt-1.5 mb-5 text-muted">
        {accepted
          ? 'Registramos el problema para revisarlo automáticamente. Podés volver a cargarla.'
          : 'Podés volver a cargarla para intentar de nuevo.'}
      </p>
      <ActionButton type="button" onClick={() => loadAgain()}>
        Volver a cargar
      </ActionButton>
    </Card>
  )
}

/** `ScreenErrorCard` as a whole page. */
export function ErrorScreen() {
  useApplyLastTheme()
  return (
    <main className="grid min-h-dvh place-items-center bg-canvas p-6">
      <ScreenErrorCard />
    </main>
  )
}
