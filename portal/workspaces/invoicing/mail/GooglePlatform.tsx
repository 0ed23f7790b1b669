import { useQuery } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { Hint } from '../parts/Hint.tsx'
import { OAuthAppForm } from '../parts/OAuthAppForm.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { MailCard } from './MailCard.tsx'

const GOOGLE = {
  guideUrl: 'https://developers.google.com/workspace/gmail/api/auth/web-server',
  labels: {
    enable: 'Habilitar la conexión con Google',
    review: 'Revisar conexión de Google',
    steps:
      'Creá una aplicación web en Google Cloud, habilitá Gmail y autorizá el envío de correo. Registrá esta dirección de regreso:',
    identifier: 'Identificador de la aplicación de Google',
    save: 'Guardar conexión',
    saved: 'Guardamos la conexión con Google.',
    guide: 'Guía de Google',
  },
}

/** The credentials of BRIVOK's application at Google, which all companies use. Only for global administrators. */
export function GooglePlatform() {
  const action = useInvoicingAction()
  const settings = useQuery({ queryKey: ['invoicing', 'mail-platform'], queryFn: invoicingApi.mailPlatform })
  return (
    <MailCard title="Google para BRIVOK">
      <p>Configuración del sistema, disponible para administradores globales.</p>
      {settings.isPending && <Hint role="status">Cargando configuración…</Hint>}
      {settings.data && (
        <OAuthAppForm
          {...GOOGLE}
          settings={settings.data}
          action={action}
          fetchSettings={invoicingApi.mailPlatform}
          onSave={invoicingApi.saveMailPlatform}
        />
      )}
      <FetchError query={settings} />
    </MailCard>
  )
}
