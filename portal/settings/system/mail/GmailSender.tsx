/*
 * Shows the Gmail part of the service email form: the authorized account, the optional "send as"
 * address and the buttons for the connection. It keeps no state of its own; values and actions
 * come from the `mail` object and the current settings. The test button appears once sending is
 * ready, and the disconnect button once an account is known.
 */
import { ActionButton } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { LabelWithNote } from './LabelWithNote.tsx'
import type { ServiceEmailProps } from './useServiceEmail.ts'

export function GmailSender({ mail, settings }: ServiceEmailProps) {
  const { google, action } = mail
  const { senderEmail, ready } = settings
  // Undefined until the query has data and possibly an empty string after it; both count as not
  // connected.
  const account = google.data?.email
  // Shared by the buttons that run an action. The check button only refetches, so it follows
  // `google.isFetching` instead.
  const writes = { size: 'default', 'aria-disabled': action.busy } as const
  return (
    <div className="grid grid-cols-1 gap-3 rounded-control bg-soft p-3.5">
      <div className="grid gap-1">
        <CardQueryState
          query={google}
          loadingText="Consultando la conexión…"
          failed="No pudimos comprobar Google. Volvé a consultar la conexión."
        >
          {({ email }) => (
            <p className="wrap-anywhere font-semibold text-compact">
              {email ? `Cuenta autorizada: ${email}` : 'Autorizá el mismo correo que elegiste como remitente.'}
            </p>
          )}
        </CardQueryState>
        <p className="text-muted text-note">
          Solo pedimos permiso para enviar. Esta conexión no lee tus mensajes y no cambia el correo que usás para
          facturas o conversaciones.
        </p>
      </div>
      <Field
        label={<LabelWithNote mark="(alias o grupo del mismo dominio, opcional)">Enviar como</LabelWithNote>}
        hint={`Agregalo antes en Gmail de ${senderEmail || 'la cuenta autorizada'}: Configuración → Cuentas → Enviar como. Si no está ahí, Google envía con la cuenta autorizada. Después de guardar, mandate una prueba.`}
      >
        <TextInput
          type="email"
          placeholder={`hola@${senderEmail?.split('@')[1] ?? ''}`}
          {...mail.draft.field('sendAs')}
          className="max-w-sm"
        />
      </Field>
      <div className="flex flex-wrap gap-2">
        <RowButton
          {...writes}
          disabled={!senderEmail || !google.data?.available}
          onClick={() => mail.authorizeGmail(settings)}
        >
          {account ? 'Volver a autorizar Gmail' : 'Autorizar mi Gmail'}
        </RowButton>
        <ActionButton type="button" aria-disabled={google.isFetching} onClick={() => google.refetch()}>
          Comprobar conexión
        </ActionButton>
        {ready && (
          <RowButton {...writes} onClick={mail.sendTest}>
            Enviar correo de prueba
          </RowButton>
        )}
        {account && (
          <RowButton {...writes} danger onClick={mail.disconnect}>
            Desconectar Gmail
          </RowButton>
        )}
      </div>
    </div>
  )
}
