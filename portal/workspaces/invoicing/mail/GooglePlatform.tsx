import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { MailPlatformSettings } from '#core/api/invoicing/mailRecords.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { FoldedBlock } from '../parts/FoldedBlock.tsx'
import { ReadingFailure } from '../parts/ReadingFailure.tsx'
import { useInvoicingRunner } from '../parts/useInvoicingRunner.ts'
import { Hint, MailCard } from './MailCard.tsx'
import { useStoredDraft } from './useStoredDraft.ts'

const GUIDE = 'https://developers.google.com/workspace/gmail/api/auth/web-server'

function ClientForm({ settings: { clientId, hasSecret, callback } }: { settings: MailPlatformSettings }) {
  const action = useInvoicingRunner()
  const draft = useStoredDraft({ clientId: clientId ?? '' })
  const [secret, setSecret] = useState('')

  function save(event: FormEvent) {
    event.preventDefault()
    const client = { ...draft.values, clientSecret: secret || undefined }
    void action.run(() => invoicingApi.saveMailPlatform(client).then(() => setSecret('')), {
      notice: 'Guardamos la conexión con Google.',
    })
  }

  return (
    <>
      <FoldedBlock
        startsOpen={!hasSecret}
        summary={hasSecret ? 'Revisar conexión de Google' : 'Habilitar la conexión con Google'}
      >
        <Hint>
          Creá una aplicación web en Google Cloud, habilitá Gmail y autorizá el envío de correo. Registrá esta dirección
          de regreso:
        </Hint>
        <div className="flex items-center justify-between gap-2 rounded-control bg-soft py-1 pr-1 pl-3.5">
          <code className="font-mono text-caption">{callback}</code>
          <CopyButton text={callback} />
        </div>
        <form onSubmit={save} className="grid @xl:grid-cols-2 grid-cols-1 gap-3">
          <Field label="Identificador de la aplicación de Google" required>
            <TextInput {...draft.field('clientId')} />
          </Field>
          <Field label={hasSecret ? 'Secreto nuevo (opcional)' : 'Secreto de la aplicación'} required={!hasSecret}>
            <SecretInput stored={hasSecret} value={secret} onChange={setSecret} />
          </Field>
          <div className="col-span-full flex flex-wrap gap-2">
            <ActionButton variant="dark" disabled={action.busy}>
              Guardar conexión
            </ActionButton>
            <a href={GUIDE} target="_blank" rel="noreferrer" className={buttonVariants({ variant: 'ghost' })}>
              Guía de Google
              <OpenExternalIcon />
            </a>
          </div>
        </form>
      </FoldedBlock>
      <ActionLine {...action} />
    </>
  )
}

/** The Google client of the whole system. Only for global administrators. */
export function GooglePlatform() {
  const settings = useQuery({ queryKey: ['invoicing', 'mail-platform'], queryFn: invoicingApi.mailPlatform })
  return (
    <MailCard title="Google para BRIVOK">
      <p>Configuración del sistema, disponible para administradores globales.</p>
      {settings.isPending && <Hint role="status">Cargando configuración…</Hint>}
      {settings.data && <ClientForm settings={settings.data} />}
      <ReadingFailure query={settings} />
    </MailCard>
  )
}
