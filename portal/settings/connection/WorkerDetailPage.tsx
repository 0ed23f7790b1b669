import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Link } from 'react-router'
import type { Platform, WaitingConnection } from '#core/api/platformRecords.ts'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { platformsQuery } from '#core/platforms/platformsQuery.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { closeSettings } from '#kit/navStore.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { waitingConnectionsQuery } from '../connections/queries.ts'
import { DetailColumns, DetailHeader, DetailView } from '../parts/DetailView.tsx'
import { SubTabs } from '../parts/SubTabs.tsx'
import { MailConnections } from '../services/MailConnections.tsx'
import { ConnectionActivity } from './ConnectionActivity.tsx'
import { ConnectionFacts } from './ConnectionFacts.tsx'
import { ConnectionForm } from './ConnectionForm.tsx'
import { ConnectionScriptPanel } from './ConnectionScriptPanel.tsx'
import { RunJobForm } from './RunJobForm.tsx'
import { ScheduleOptionsForm } from './ScheduleOptionsForm.tsx'

const PlatformHeader = ({
  connection: { platform, kind, nombre },
  children,
}: {
  connection: WaitingConnection
  children: string
}) => (
  <DetailHeader tile={<PlatformTile platform={platform} kind={kind} size={64} />} name={nombre}>
    {children}
  </DetailHeader>
)

function AccountForms({ connector }: { connector: Platform }) {
  if (connector.connection === 'correo') return <MailConnections />
  if (connector.connection === 'oauth') {
    return (
      <div lang="es" className="flex flex-col items-start gap-3">
        <p>Autorizá tu cuenta desde Ventas online. No necesitás cargar contraseñas de Mercado Libre.</p>
        <Link to="/facturacion?tab=online" onClick={closeSettings} className={buttonVariants({ variant: 'dark' })}>
          Ir a Ventas online
        </Link>
      </div>
    )
  }
  return (
    <>
      <ConnectionForm connector={connector} />
      {connector.needsMail && <MailConnections />}
    </>
  )
}

function ConnectorDetails({ connector }: { connector: Platform }) {
  const t = useTexts(connectionTexts)
  const [chosenTab, setChosenTab] = useState('conexion')
  const tabs = [
    { value: 'conexion', label: t('conn.tab_conn') },
    { value: 'ejecutar', label: t('conn.tab_run') },
    { value: 'actividad', label: t('conn.tab_activity') },
    ...(connector.creado_por_brivok ? [{ value: 'script', label: 'Script' }] : []),
  ]
  const tab = tabs.some(({ value }) => value === chosenTab) ? chosenTab : 'conexion'
  const switchTab = (value: string) => closeFormsAfterConfirmation('settings', () => setChosenTab(value))
  return (
    <DetailColumns facts={<ConnectionFacts connector={connector} />}>
      <PlatformHeader connection={connector}>{connector.description}</PlatformHeader>
      <SubTabs label={connector.nombre} items={tabs} value={tab} onChange={switchTab}>
        {tab === 'conexion' && <AccountForms connector={connector} />}
        {tab === 'ejecutar' && <ScheduleOptionsForm connector={connector} />}
        {tab === 'ejecutar' && <RunJobForm connector={connector} />}
        {tab === 'actividad' && <ConnectionActivity platform={connector.platform} />}
        {tab === 'script' && <ConnectionScriptPanel platform={connector.platform} />}
      </SubTabs>
    </DetailColumns>
  )
}

function PlatformDetails({ platform }: { platform: string }) {
  const t = useTexts(connectionTexts)
  const platforms = useQuery(platformsQuery)
  const waiting = useQuery(waitingConnectionsQuery)
  const connector = platforms.data?.find((listed) => listed.platform === platform)
  const waitingConnection = waiting.data?.find((listed) => listed.platform === platform)
  const failed = [platforms, waiting].find((list) => list.isError)

  if (connector) return <ConnectorDetails connector={connector} />
  if (waitingConnection && !platforms.isPending) {
    return (
      <DetailColumns>
        <PlatformHeader connection={waitingConnection}>{t('conn.waiting')}</PlatformHeader>
        <ConnectionForm connector={{ ...waitingConnection, conectada: true }} />
      </DetailColumns>
    )
  }
  if (failed) return <FailedState error={failed.error} onRetry={failed.refetch} />
  if (platforms.isPending || waiting.isPending) return <PageSkeleton variant="list" />
  return <EmptyState>{t('conn.not_found')}</EmptyState>
}

export function WorkerDetailPage({ platform }: { platform: string }) {
  const t = useTexts(settingsTexts)
  return (
    <DetailView backLabel={t('set.conexiones')}>
      <PlatformDetails platform={platform} />
    </DetailView>
  )
}
