/*
 * Shows one connection request in the settings and lets the user complete or cancel it.
 * `RequestPage` loads the request by id and hands it to `RequestView`, which places the facts and
 * the cancel button beside the missing items and the way to connect. The sections read their state
 * from the fetched request and keep no copy of it, so they change when the query delivers new
 * data.
 */
import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { apiClient } from '#core/api/apiClient.ts'
import { isNotFound } from '#core/api/errors.ts'
import type { ConnectionRequest } from '#core/api/platformRecords.ts'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { closeSettings, setSettingsDetail, useSettingsNav } from '#kit/navStore.ts'
import { ChatBubbleOvalLeftIcon, CheckCircleIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { SecureConnectionLauncher } from '#messages/credentials/SecureConnectionLauncher.tsx'
import { ConnectionForm } from '../connection/ConnectionForm.tsx'
import { RequireConnectionsPermission } from '../connection/RequireConnectionsPermission.tsx'
import { DetailColumns, DetailHeader, DetailView } from '../parts/DetailView.tsx'
import { PaneCard, PaneHeading } from '../parts/PaneCard.tsx'
import { PaneNote } from '../parts/PaneNote.tsx'
import { MailConnections } from '../services/MailConnections.tsx'
import { RequestFacts } from './RequestFacts.tsx'
import { RequestPill } from './RequestPill.tsx'
import { isOpenRequest } from './requestStatus.ts'

type Props = { request: ConnectionRequest }

/**
 * Renders nothing if `faltantes` is missing or empty. The item text is also the React key, so the
 * items must be distinct.
 */
function MissingItems({ request: { nombre, faltantes, conexion_cargada } }: Props) {
  const t = useTexts(connectionTexts, settingsTexts)
  const navigate = useNavigate()
  if (!faltantes?.length) return null

  // Leaving for the chat would drop open forms, so the steps run inside the callback of
  // `closeFormsAfterConfirmation`. The prompt travels in the router state and therefore does not
  // appear in the URL.
  const continueInChat = () =>
    closeFormsAfterConfirmation('settings', () => {
      closeSettings()
      void navigate('/', { state: { prompt: t('conn.continue_request', { nombre }) } })
    })

  // With `conexion_cargada` false, one missing item shows no chat button and two items show it.
  // With `conexion_cargada` true, one item is enough.
  return (
    <PaneCard title={t('set.que_falta')} className="gap-3">
      <ul className="grid gap-1.5 text-compact">
        {faltantes.map((item) => (
          <li key={item} className="wrap-anywhere flex gap-2">
            <ClockIcon className="mt-px size-4 shrink-0 text-warn" />
            {item}
          </li>
        ))}
      </ul>
      {/* If only the credentials are missing, hide this button, because the user enters them in the form below. */}
      {(conexion_cargada || faltantes.length > 1) && (
        <Button onClick={continueInChat} className="self-start">
          <ChatBubbleOvalLeftIcon />
          {t('set.completar_chat')}
        </Button>
      )}
    </PaneCard>
  )
}

/**
 * The order of the checks matters: a mail request gets the mail accounts whatever `acceso` says,
 * every other kind except 'ftp' gets the form, and only 'ftp' reaches the steps below.
 */
function CredentialsSection({ request }: Props) {
  const t = useTexts(connectionTexts)
  const { id, nombre, plataforma = '', campos, conexion_cargada = false, sftp_nombre } = request
  if (request.correo) return <MailConnections />
  if (request.acceso !== 'ftp') {
    // The defaults give the form a list and a boolean even if the request lacks these fields. The
    // values already stored in `datos` are passed separately.
    const connector = { platform: plataforma, credentials: campos ?? [], conectada: conexion_cargada }
    return <ConnectionForm connector={connector} valores={request.datos} />
  }
  // The launcher receives the request's id, which ties the connection to this request. Once
  // `sftp_conectado` is set, only a confirmation remains, with the saved name if there is one.
  if (!request.sftp_conectado) {
    return (
      <RequireConnectionsPermission>
        <SecureConnectionLauncher workerRequestId={id} nombre={nombre} />
      </RequireConnectionsPermission>
    )
  }
  return (
    <p className="text-ok">{sftp_nombre ? t('conn.sftp_saved_as', { nombre: sftp_nombre }) : t('conn.sftp_saved')}</p>
  )
}

/**
 * The error line stands outside the condition, so a failed attempt can still be read if the
 * request has meanwhile stopped being open and the button is gone.
 */
function CancelRequestButton({ request }: Props) {
  const t = useTexts(settingsTexts)
  const action = useAction()
  // The detail closes only after the server has accepted the cancellation. A rejection skips
  // `then`, so the page stays open and `action` can show the error.
  const send = () => apiClient.cancelRequest(request.id).then(() => setSettingsDetail(null))
  return (
    <>
      {isOpenRequest(request) && (
        <Button
          variant="danger"
          aria-disabled={action.busy}
          onClick={() => action.run(send, { refresh: ['requests', 'request'] })}
        >
          {t('set.cancelar_pedido')}
        </Button>
      )}
      <ActionLine error={action.error} />
    </>
  )
}

function RequestView({ request }: Props) {
  const t = useTexts(settingsTexts)
  const { nombre, estado, notas_catalogo, origen } = request
  const facts = (
    <>
      <RequestFacts request={request} />
      <CancelRequestButton request={request} />
    </>
  )
  // The catalogue notes take precedence over the text for a new platform; if neither applies, the
  // expression yields a value that React does not draw. A cancelled request keeps its facts but
  // loses the section for connecting.
  return (
    <DetailColumns facts={facts}>
      <DetailHeader
        tile={<PlatformTile platform={request.plataforma} kind={request.tipo} size={64} />}
        name={nombre}
        pill={<RequestPill estado={estado} />}
      >
        {t('set.pedido_sub')} {notas_catalogo || (origen === 'nuevo' && t('set.nueva_plataforma'))}
      </DetailHeader>
      <MissingItems request={request} />
      {estado === 'lista_para_construir' && (
        <PaneNote icon={CheckCircleIcon} tone="accent">
          {t('set.todo_listo')}
        </PaneNote>
      )}
      {estado !== 'cancelada' && (
        <>
          <PaneHeading title={t(request.correo ? 'set.tu_correo' : 'set.tus_datos')} />
          <CredentialsSection request={request} />
        </>
      )}
    </DetailColumns>
  )
}

export function RequestPage({ id }: { id: string }) {
  const t = useTexts(settingsTexts)
  const { tab } = useSettingsNav()
  // With `staleTime: 0` a cached copy counts as stale at once, so opening the page fetches again
  // while the copy can already be shown.
  const request = useQuery({ queryKey: ['request', id], queryFn: () => apiClient.request(id), staleTime: 0 })
  // Not found is tested before `ScreenState`, so it gets its own text instead of the general error
  // handling. This also holds if a refetch reports it while older data is still cached.
  return (
    <DetailView backLabel={t(tab === 'conexiones' ? 'set.conexiones' : 'set.pedidos')}>
      {isNotFound(request.error) ? (
        <EmptyState>{t('set.no_pedido')}</EmptyState>
      ) : (
        <ScreenState query={request} loading={<PageSkeleton variant="list" />}>
          {(data) => <RequestView request={data} />}
        </ScreenState>
      )}
    </DetailView>
  )
}
