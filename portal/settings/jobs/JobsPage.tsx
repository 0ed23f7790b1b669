import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { JobSchedule } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { PlatformLogo } from '#core/platforms/PlatformTile.tsx'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { CalendarIcon, ClockIcon, PlayIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { formatHour } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { polledJobsQuery, schedulesQuery } from '../connections/queries.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { ListedRun } from './ListedRun.tsx'

function Schedules({ schedules }: { schedules: JobSchedule[] }) {
  const t = useTexts(settingsTexts)
  const nameOf = usePlatformName()
  const action = useAction()

  // Ask for confirmation, because no form can create the schedule again, and the user would notice the mistake only
  // when data is missing.
  async function remove({ id, platform }: JobSchedule) {
    const message = t('set.borrar_prog_q', { name: nameOf(platform) })
    const dialog = { title: t('set.borrar_prog'), message, confirm: t('set.borrar_prog'), danger: true }
    if (!action.busy && (await confirmDialog(dialog)))
      await action.run(() => apiClient.deleteSchedule(id), { refresh: ['schedules'] })
  }

  return (
    <PaneCard title={t('set.programadas')}>
      <PaneRows>
        {schedules.map((schedule) => (
          <PaneRow
            key={schedule.id}
            mark={<PlatformLogo platform={schedule.platform} size={28} />}
            title={nameOf(schedule.platform)}
            detail={
              <>
                {`${t('set.todos_dias')} ${formatHour(schedule.hour)} · ${t('set.ultimos')}\u00a0${schedule.days_back}\u00a0${t('set.dias', { n: schedule.days_back })}`}
                {schedule.last_error && <p className="text-bad">{schedule.last_error}</p>}
              </>
            }
          >
            <IconButton
              label={t('set.borrar_prog')}
              title={t('set.borrar_prog')}
              aria-disabled={action.busy}
              onClick={() => remove(schedule)}
            >
              <TrashIcon />
            </IconButton>
          </PaneRow>
        ))}
      </PaneRows>
      <ActionLine error={action.error} scrollIntoView />
    </PaneCard>
  )
}

export function JobsPage() {
  const t = useTexts(connectionTexts, settingsTexts)
  const jobs = useQuery(polledJobsQuery)
  const schedules = useQuery(schedulesQuery)
  const runs = jobs.isError ? null : jobs.data
  const failed = runs?.filter(({ status }) => status === 'failed').length

  return (
    <div className="@container flex flex-col gap-4">
      <TileRow>
        <StatTile
          icon={CalendarIcon}
          label={t('set.programadas')}
          value={schedules.isError ? null : schedules.data?.length}
        />
        <StatTile
          icon={PlayIcon}
          label={t('conn.in_progress')}
          value={runs && formatNumber(runs.filter(({ status }) => isRunActive(status)).length)}
        />
        <StatTile
          icon={ClockIcon}
          label={t('conn.recent_runs')}
          value={runs && formatNumber(runs.length)}
          beside={failed ? <span className="text-bad">{t('conn.failed_runs', { n: failed })}</span> : undefined}
        />
      </TileRow>
      <ScreenState query={schedules} loading={null} failed={t('conn.schedules_unread')}>
        {(list) => list.length > 0 && <Schedules schedules={list} />}
      </ScreenState>
      <ScreenState query={jobs} empty={t('set.sin_tareas')}>
        {(list) => (
          <div className="grid @2xl:grid-cols-2 grid-cols-1 gap-4">
            {list.map((job) => (
              <ListedRun key={job.id} job={job} />
            ))}
          </div>
        )}
      </ScreenState>
    </div>
  )
}
