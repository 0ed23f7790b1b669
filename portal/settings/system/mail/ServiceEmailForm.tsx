/*
 * Renders the form for the service's sender, signature and welcome mails. Its fields write to the
 * draft in `mail`, and `settings` brings the same draft's values back, so a change shows at once
 * and reaches the server only on saving or authorizing. The provider decides whether the Gmail
 * section or the Resend key is shown.
 */
import type { FormEvent } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { AlertCircleIcon, CheckCircleIcon } from '#locale/brivokUiIcons.ts'
import { PaneNote } from '../../parts/PaneNote.tsx'
import { GmailSender } from './GmailSender.tsx'
import { LabelWithNote } from './LabelWithNote.tsx'
import type { ServiceEmailProps } from './useServiceEmail.ts'

export function ServiceEmailForm({ mail, settings }: ServiceEmailProps) {
  const { action } = mail
  // `field` gives the props for inputs, and `choice` those for the provider's select.
  const { field, choice } = mail.draft
  const { ready, publicUrlReady, hasKey } = settings
  // Both flags are needed for the plain note. If `ready` is true but `publicUrlReady` is false,
  // the note says that sending is configured, yet keeps the warning tone and adds the sentence
  // about the public address.
  const isConfigured = ready && publicUrlReady

  function submit(event: FormEvent) {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault()
    void mail.save()
  }

  // The Resend key is required only while none is stored. Left empty later, it isn't sent, because
  // `saveMerged` adds `apiKey` only for Resend and when it has text. The checkbox takes just
  // `onChange` from the draft, since its state goes in `checked`. The submit button is marked
  // disabled during any action, but says "Guardando…" only for the one named `save`, not while
  // authorizing or testing.
  return (
    <form onSubmit={submit} className="grid grid-cols-1 gap-4">
      <PaneNote icon={isConfigured ? CheckCircleIcon : AlertCircleIcon} tone={isConfigured ? 'plain' : 'warn'}>
        {ready ? 'El envío está configurado.' : 'Falta configurar el envío.'}
        {!publicUrlReady && ' Revisá también la dirección pública de BRIVOK con el equipo técnico.'}
      </PaneNote>
      <div className="grid @xl:grid-cols-2 grid-cols-1 gap-3">
        <Field label="Enviar con">
          <Select {...choice('provider')}>
            <option value="google">Mi cuenta de Gmail</option>
            <option value="resend">Resend</option>
          </Select>
        </Field>
        <Field label="Nombre del remitente" required className="col-start-1">
          <TextInput maxLength={80} {...field('senderName')} />
        </Field>
        <Field label="Correo del remitente" required>
          <TextInput type="email" {...field('senderEmail')} />
        </Field>
        <Field label={<LabelWithNote mark="(opcional)">Recibir respuestas en</LabelWithNote>}>
          <TextInput type="email" {...field('replyTo')} />
        </Field>
        <Field label="Nombre en la firma" className="col-start-1">
          <TextInput maxLength={100} {...field('signatureName')} />
        </Field>
        <Field label="Cargo o equipo">
          <TextInput maxLength={100} {...field('signatureRole')} />
        </Field>
      </div>
      {settings.provider === 'google' ? (
        <GmailSender mail={mail} settings={settings} />
      ) : (
        <Field
          label="Clave de envío de Resend"
          required={!hasKey}
          hint="Usá un dominio verificado en Resend. Guardamos la clave cifrada y nunca la mostramos."
        >
          <SecretInput
            placeholder={hasKey ? 'Guardada. Completá solo para cambiarla.' : 'Pegá la clave de envío del proveedor'}
            {...field('apiKey')}
          />
        </Field>
      )}
      <p className="text-muted text-note">
        Guardar no envía correos a cuentas anteriores. Después de autorizar Google, activá el acompañamiento y guardá.
      </p>
      <Checkbox
        label="Enviar bienvenida y acompañamiento"
        hint="Bienvenida al confirmar la cuenta; guía a los dos días si todavía no conectó una fuente; ayuda a la semana. Cada persona puede dejar de recibirlos. Pausar el acompañamiento mantiene los correos de acceso."
        checked={settings.onboardingEnabled}
        onChange={field('onboardingEnabled').onChange}
      />
      <Button type="submit" variant="dark" aria-disabled={action.busy} className="justify-self-start">
        {action.running === 'save' ? 'Guardando…' : 'Guardar correos'}
      </Button>
    </form>
  )
}
