/*
 * Connects the Google administrator account that lets users have their own addresses. The query
 * tells whether the connection is ready and for which account, and the form starts a new
 * authorization for the typed or known address. The server supplies the authorization URL, and a
 * failure appears below the form.
 */
import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { CheckCircleIcon, InboxIcon, InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneNote } from '../../parts/PaneNote.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { inboxGoogleQuery } from '../systemQueries.ts'

export function SharedInboxesCard() {
  const google = useQuery(inboxGoogleQuery)
  const action = useAction()
  // Holds only what the user types. The known address isn't copied into state, so it can arrive
  // later without an effect to synchronize it.
  const [typed, setTyped] = useState('')
  const account = typed || google.data?.email || ''

  function submit(event: FormEvent) {
    event.preventDefault()
    // The server's URL goes through `openAuthorizationPage` instead of being opened here, so that
    // an unsafe one, such as a `javascript:` URL, ends as an error in the ActionLine.
    void action.run(() => openAuthorizationPage({ start: () => apiClient.connectInboxGoogle(account) }))
  }

  // The button's label checks `busy` first, then `ready`. While the query has no data, it offers a
  // first authorization, not a renewal.
  return (
    <PaneCard
      mark={<InboxIcon />}
      title="Direcciones propias para los usuarios"
      description="Google Workspace crea un grupo de tu dominio para quien pida su bandeja en BRIVOK."
    >
      <CardQueryState query={google} loadingText="Consultando la conexión…" failed="No pudimos consultar la conexión.">
        {({ ready, email }) => (
          <PaneNote icon={ready ? CheckCircleIcon : InfoCircleIcon}>
            {ready
              ? `Conectado con ${email}. Cada persona puede pedir su dirección desde el chat.`
              : 'Autorizá una cuenta administradora del dominio para habilitar las bandejas opcionales.'}
          </PaneNote>
        )}
      </CardQueryState>
      <form onSubmit={submit} className="grid grid-cols-1 gap-3">
        <Field
          label="Cuenta administradora del dominio"
          required
          hint="La autorización permite crear grupos, configurar su privacidad y leer los mensajes que recibe esta cuenta. Recomendamos una cuenta receptora dedicada. Habilitá en Google las aplicaciones de administración de grupos, configuración de grupos y Gmail. Esta conexión se autoriza por separado del remitente de bienvenida."
        >
          <TextInput type="email" value={account} onChange={setTyped} className="max-w-sm" />
        </Field>
        <Button type="submit" aria-disabled={action.busy} className="justify-self-start">
          {action.busy
            ? 'Abriendo Google…'
            : google.data?.ready
              ? 'Renovar autorización'
              : 'Autorizar bandejas con Google'}
        </Button>
      </form>
      <ActionLine error={action.error} />
    </PaneCard>
  )
}
