/*
 * Lists the scheduled reports, each with its schedule, its last result and buttons to send, pause
 * or delete it. `ScheduledReports` owns the one `sending` flag and hands it to each row, while a
 * row runs its requests through its own `useAction`. Both kinds of request name the same data to
 * refresh, and the rows are drawn from the `reports` prop, so a changed report shows up once the
 * parent passes new records.
 */
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { ScheduledReport } from '#core/api/channelRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { CalendarDaysIcon, PlayIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { LastDeliveryResult } from '../parts/LastDeliveryResult.tsx'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRows } from '../parts/PaneRows.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'
import { describeSchedule } from './channelDescriptions.ts'
import { PauseAndDeleteButtons } from './PauseAndDeleteButtons.tsx'

/**
 * The channel editor names the same key after a save, so channels and reports are refreshed
 * together.
 */
const refresh = ['channels'] as const

/** All rows share `sending`, since only one report is built at a time. */
type RowProps = { report: ScheduledReport; sending: boolean; setSending: (sending: boolean) => void }

/**
 * A row reads two locks. `sending` blocks the send button in each row, while `action.busy` also
 * blocks this row's pause and delete buttons. While report A is being sent, report B can therefore
 * still be paused, but not sent.
 */
function ReportRow({ report, sending, setSending }: RowProps) {
  const t = useTexts(channelTexts)
  // One action per row keeps an error below the report that caused it. The send request is named
  // so that the button says "sending" for that request and not while a pause or delete is running.
  const action = useAction()
  // `ultimo` can be missing, and then no result text is passed on. A failed delivery without an
  // error text of its own gets a general one.
  const { id, activo, ultimo } = report

  async function sendNow() {
    // The send button is only `aria-disabled`, so a click during another send still arrives here
    // and has to be dropped.
    if (sending) return
    // Set before the await, so that the other rows show their send buttons as disabled while the
    // request runs.
    setSending(true)
    await action.run(() => apiClient.runReport(report), { name: 'send', refresh })
    setSending(false)
  }

  return (
    <li className="flex gap-2.5 py-3 first:pt-0 last:pb-0">
      <CalendarDaysIcon className={classNames('mt-0.5 size-4.5 shrink-0', !activo && 'text-muted')} />
      <div className="wrap-anywhere flex min-w-0 flex-1 flex-col gap-1">
        <p className="flex flex-wrap items-center gap-2 font-semibold text-compact">
          {report.nombre} {!activo && <Pill tone="warn">{t('ch.paused')}</Pill>}
        </p>
        <p className="text-muted text-note">{describeSchedule(report, t)}</p>
        <LastDeliveryResult ok={ultimo?.ok}>
          {ultimo &&
            (ultimo.ok
              ? `${t('ch.last_send')} ${formatDateTime(ultimo.fecha)}`
              : `${t('ch.last_send_fail')} ${ultimo.error || t('ch.one_failed')}`)}
        </LastDeliveryResult>
        <div className="mt-1 flex flex-wrap gap-1.5">
          <RowButton aria-disabled={sending || action.busy} onClick={sendNow}>
            <PlayIcon />
            {t(action.running === 'send' ? 'ch.sending' : 'ch.send_now')}
          </RowButton>
          <PauseAndDeleteButtons
            active={activo}
            busy={action.busy}
            onChange={(change) => action.run(() => apiClient.updateReport(id, change), { refresh })}
          />
        </div>
        <ActionLine error={action.error} className="mt-1" />
      </div>
    </li>
  )
}

export function ScheduledReports({ reports }: { reports: ScheduledReport[] }) {
  const t = useTexts(channelTexts)
  // Kept above the rows because a row cannot see the state of its siblings.
  const [sending, setSending] = useState(false)
  return (
    <PaneCard title={t('ch.informes')} description={t('ch.informes_hint')}>
      <PaneRows>
        {reports.map((report) => (
          <ReportRow key={report.id} report={report} sending={sending} setSending={setSending} />
        ))}
      </PaneRows>
      {reports.length === 0 && <EmptyListNote>{t('ch.no_reports')}</EmptyListNote>}
    </PaneCard>
  )
}
