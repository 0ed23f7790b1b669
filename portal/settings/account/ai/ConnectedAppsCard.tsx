/*
 * Lists the AI apps connected to the account and lets the user disconnect them one at a time. Each
 * row shows the app's permissions and dates, and its button asks for confirmation before the
 * request goes out. A finished disconnection refreshes `connected-apps`, the entry the list is
 * read from, while a failure appears below the list. Administrators also get a log of recent uses,
 * which has its own query and its own loading state.
 */
import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ConnectedAiApp } from '#core/api/organizations.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { ConnectionIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { aiAppsTexts } from '#locale/texts/aiApps.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRow, PaneRows, PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { connectedAppsQuery, connectorUsageQuery } from '../accountQueries.ts'

/**
 * Limits the rows drawn, not the data requested: with 40 uses in the response, the first 15 are
 * shown in the order received.
 */
const MAX_USES_SHOWN = 15

/**
 * Forms the detail lines of a row. An app without `ultimo_uso` has not been used yet and shows the
 * text for "never" in place of a date.
 */
function AppDetails({ permisos, conectada, ultimo_uso }: ConnectedAiApp) {
  const t = useTexts(aiAppsTexts)
  // If the portal has no text for a permission, show its id, so that the user sees every permission of the app.
  const permissions = permisos.map((id) => (id === 'read' || id === 'ask' ? t(`aiApps.${id}`) : id))
  return (
    <>
      <p>{permissions.join(' · ')}</p>
      <p>
        <span className="inline-block">
          {t('aiApps.since')} {formatDateTime(conectada)} ·
        </span>{' '}
        <span className="inline-block">
          {t('aiApps.last')}: {ultimo_uso ? formatDateTime(ultimo_uso) : t('aiApps.never')}
        </span>
      </p>
    </>
  )
}

/**
 * Sends its request when it mounts, so the parent must leave it out altogether for a member.
 * Hiding the result would still send the request.
 */
function RecentAppUses() {
  const t = useTexts(aiAppsTexts)
  const usage = useQuery(connectorUsageQuery)
  // Drops the whole section, heading included, once the log is known to be empty. The check for
  // success matters: while the query loads or after it fails, the section stays, so that
  // `ScreenState` can show that state.
  if (usage.isSuccess && usage.data.length === 0) return null
  return (
    <div className="flex flex-col gap-3 border-line border-t pt-4">
      <h4 className="font-semibold text-compact">{t('aiApps.usage')}</h4>
      <ScreenState query={usage} loading={<PaneRowsSkeleton />} className={SMALL_STATE}>
        {(uses) => (
          <ul className="grid gap-2.5 text-note">
            {uses.slice(0, MAX_USES_SHOWN).map(({ accion, ok, app, persona, cuando }, index) => (
              <li key={index} className="wrap-anywhere grid grid-cols-[1fr_auto] gap-x-3">
                <span className="col-span-2">
                  {translateIfKnown(`aiTool.${accion}`) ?? accion}
                  {!ok && <span className="text-bad"> ({t('aiApps.failed')})</span>}
                </span>
                <span className="text-muted">
                  {app} · {persona}
                </span>
                <span className="figures text-muted">{formatDateTime(cuando)}</span>
              </li>
            ))}
          </ul>
        )}
      </ScreenState>
    </div>
  )
}

/**
 * `admin` decides only whether the usage log is mounted. The list and its buttons are the same for
 * everyone.
 */
export function ConnectedAppsCard({ admin }: { admin: boolean }) {
  const t = useTexts(aiAppsTexts)
  const apps = useQuery(connectedAppsQuery)
  // One action serves all rows, so while one app is being disconnected every row's button is
  // marked as disabled, and the error line shows the outcome of the latest attempt.
  const { run, busy, error } = useAction()

  // Checks `busy` before it opens the dialog, because `aria-disabled` on the row button does not
  // block the click. Nothing is sent unless the user confirms.
  async function disconnect({ id, nombre, conectada }: ConnectedAiApp) {
    // The same app may be connected from several computers: the date tells them apart.
    const title = `${nombre} · ${t('aiApps.since')} ${formatDateTime(conectada)}`
    // The confirm button carries the same text as the row button, so that the user sees the same
    // word for the same act.
    const dialog = { title, message: t('aiApps.sure'), confirm: t('aiApps.off'), danger: true }
    if (!busy && (await confirmDialog(dialog)))
      await run(() => apiClient.disconnectApp(id), { refresh: ['connected-apps'] })
  }

  return (
    <PaneCard mark={<ConnectionIcon />} title={t('aiApps.t')} description={t('aiApps.hint')}>
      <ScreenState query={apps} loading={<PaneRowsSkeleton />} empty={t('aiApps.none')} className={SMALL_STATE}>
        {(list) => (
          <PaneRows>
            {list.map((app) => (
              <PaneRow key={app.id} title={app.nombre} detail={<AppDetails {...app} />}>
                <RowButton
                  danger
                  aria-label={`${t('aiApps.off')} ${app.nombre}`}
                  aria-disabled={busy}
                  onClick={() => disconnect(app)}
                >
                  {t('aiApps.off')}
                </RowButton>
              </PaneRow>
            ))}
          </PaneRows>
        )}
      </ScreenState>
      <ActionLine error={error} scrollIntoView />
      {admin && <RecentAppUses />}
    </PaneCard>
  )
}
