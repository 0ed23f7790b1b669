/*
 * Fetches the stored settings of the marketplace application with one query and hands them to the
 * shared OAuth form, together with the Mercado Libre texts and the calls for reading and saving.
 * The query result decides what the card shows, so the form is mounted only once there is data to
 * fill it. The form and this component share one `action`.
 */
import { useQuery } from '@tanstack/react-query'
import { SettingsIcon } from '#locale/brivokUiIcons.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { Hint } from '../parts/Hint.tsx'
import { OAuthAppForm } from '../parts/OAuthAppForm.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { commerceApi } from './commerceApi.ts'
import { useCommerceAction } from './useCommerceAction.ts'

const MARKETPLACE = {
  guideUrl: 'https://developers.mercadolibre.com.ar/es_ar/autenticacion-y-autorizacion',
  labels: {
    enable: 'Habilitar la aplicación del sistema',
    review: 'Revisar la aplicación del sistema',
    steps:
      'Creá la aplicación en Mercado Libre y habilitá la autorización con PKCE. Registrá esta dirección de regreso:',
    identifier: 'Identificador de la aplicación',
    save: 'Guardar aplicación',
    saved: 'Guardamos la aplicación de Mercado Libre.',
    guide: 'Guía de Mercado Libre',
  },
}

/** The credentials of BRIVOK's application at the marketplace. Only for global administrators. */
export function MarketplaceAppSetup() {
  // The form runs its save through this `action`, created here and passed down as a prop.
  const action = useCommerceAction()
  // `commerceApi.app` is also given to the form as `fetchSettings`, so both read the settings
  // through the same request.
  const app = useQuery({ queryKey: ['commerce', 'app'], queryFn: commerceApi.app })
  return (
    <WorkspaceCard title="Mercado Libre para BRIVOK" icon={SettingsIcon}>
      {app.isPending && <Hint role="status">Cargando configuración…</Hint>}
      {app.data && (
        <OAuthAppForm
          {...MARKETPLACE}
          settings={app.data}
          action={action}
          fetchSettings={commerceApi.app}
          onSave={commerceApi.saveApp}
        />
      )}
      <FetchError query={app} />
    </WorkspaceCard>
  )
}
