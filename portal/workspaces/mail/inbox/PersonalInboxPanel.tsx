import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { errorMessage } from '#core/api/errors.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card, CardTitle } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ChevronDownIcon, EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { ReceivedMail } from './ReceivedMail.tsx'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'personal-inbox' | 'personal-inbox-mail' | 'personal-inbox-detail'> {}
}

/** The user's own address for incoming mail, and the messages that were received there. */
export function PersonalInboxPanel() {
  const status = useQuery({ queryKey: ['personal-inbox'], queryFn: () => apiClient.personalInbox() })
  const creating = useAction()
  const [open, setOpen] = useState(false)
  useRestoreFocusAfterBusy(creating.busy)
  if (status.isPending) return null

  const { habilitada, bandeja } = status.data ?? {}
  const offer = habilitada
    ? 'Dirección opcional para recibir mensajes y adjuntos.'
    : 'Disponible cuando un administrador autorice el dominio.'
  const nextStep = bandeja ? 'Completar dirección' : 'Crear mi dirección'
  const create = () => creating.run(() => apiClient.createPersonalInbox(), { refresh: ['personal-inbox'] })

  return (
    <Card className="overflow-clip print:hidden">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 py-2.5 pr-3 pl-4.5 max-sm:pl-3">
        <div className="flex min-w-0 flex-1 basis-64 flex-wrap items-center gap-x-2.5">
          <EnvelopeIcon className="text-muted" />
          <CardTitle as="h2">Bandeja BRIVOK</CardTitle>
          {status.data && <p className="wrap-anywhere text-compact text-muted">{bandeja?.email || offer}</p>}
        </div>
        <div ref={focusAncestorOnRemoval} className="flex flex-wrap items-center gap-2">
          {status.error && <ActionButton onClick={() => status.refetch()}>Volver a intentar</ActionButton>}
          {bandeja?.lista && (
            <>
              {bandeja.email && (
                <CopyButton showLabel text={bandeja.email} label="Copiar dirección" copiedLabel="Copiada" />
              )}
              <ActionButton aria-expanded={open} onClick={() => setOpen(!open)} className="group">
                {open ? 'Ocultar recibidos' : 'Ver recibidos'}
                <ChevronDownIcon className="text-muted transition-transform group-aria-expanded:rotate-180" />
              </ActionButton>
            </>
          )}
          {status.data && !bandeja?.lista && (
            <ActionButton disabled={!habilitada || creating.busy} onClick={create}>
              {creating.busy ? 'Preparando…' : nextStep}
            </ActionButton>
          )}
        </div>
        <ActionLine
          error={status.error && errorMessage(status.error, 'No pudimos ver tu dirección de correo de BRIVOK.')}
          className="w-full"
        />
        <ActionLine error={creating.error} className="w-full" />
      </div>
      <KeepMounted visible={open && Boolean(bandeja?.lista)}>
        <ReceivedMail />
      </KeepMounted>
    </Card>
  )
}
