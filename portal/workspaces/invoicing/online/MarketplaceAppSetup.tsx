import { useQuery } from '@tanstack/react-query'
import { SettingsIcon } from '#locale/brivokUiIcons.ts'
import { ApplicationForm } from '../parts/ApplicationForm.tsx'
import { FetchError } from '../parts/FetchError.tsx'
import { Hint } from '../parts/Hint.tsx'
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

/** The settings of the marketplace application. Only for global administrators. */
export function MarketplaceAppSetup() {
  const action = useCommerceAction()
  const app = useQuery({ queryKey: ['commerce', 'app'], queryFn: commerceApi.app })
  return (
    <WorkspaceCard title="Mercado Libre para BRIVOK" icon={SettingsIcon}>
      {app.isPending && <Hint role="status">Cargando configuración…</Hint>}
      {app.data && (
        <ApplicationForm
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
