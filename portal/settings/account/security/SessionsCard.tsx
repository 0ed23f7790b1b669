/*
 * Lists the sessions open on the account and lets the user close one of them or all except the
 * current one. Both ways of closing go through the same action, which refreshes `auth-sessions` so
 * that the list is read again. The current session is marked and has no button, and the button for
 * the others appears only when there is at least one.
 */
import { useQuery } from '@tanstack/react-query'
import type { AuthSession } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { ComputerIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRow, PaneRows, PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { sessionsQuery } from '../accountQueries.ts'
import { deviceLabel } from './deviceLabel.ts'

/**
 * Draws one session and leaves the closing to the parent through `onClose`, since the request and
 * the busy state are shared by the whole list.
 */
function SessionRow({ session, busy, onClose }: { session: AuthSession; busy: boolean; onClose: () => void }) {
  const t = useTexts(accountTexts)
  const device = deviceLabel(session.ua, t.language)
  // Used in the detail line and in the button's label. Two sessions may have the same device
  // label, and the date lets a screen reader user tell their buttons apart. A missing IP address
  // is filtered out of the detail, so no stray separator is left before the date.
  const since = `${t('acc.since')} ${formatDateTime(session.created_at)}`
  return (
    <PaneRow
      title={
        <>
          {device} {session.current && <span className="font-medium text-ok">{t('acc.this')}</span>}
        </>
      }
      detail={[session.ip, since].filter(Boolean).join(' · ')}
    >
      {!session.current && (
        <RowButton danger aria-label={`${t('acc.close')} ${device}, ${since}`} aria-disabled={busy} onClick={onClose}>
          {t('acc.close')}
        </RowButton>
      )}
    </PaneRow>
  )
}

export function SessionsCard() {
  const t = useTexts(accountTexts)
  const sessions = useQuery(sessionsQuery)
  // A single action for the card: while any session is being closed, every button is marked as
  // disabled, and one error line serves them all.
  const { run, busy, error } = useAction()

  // Takes a function and not a promise, so that the request starts inside `run`, which can then
  // follow it from the start. A row wraps its call to pass the session's id, while
  // `dropOtherSessions` needs no argument and is passed as it is.
  const close = (write: () => Promise<unknown>) => run(write, { refresh: ['auth-sessions'] })

  return (
    <PaneCard mark={<ComputerIcon />} title={t('acc.sessions')} description={t('acc.sessions_hint')}>
      <ScreenState query={sessions} loading={<PaneRowsSkeleton />} className={SMALL_STATE}>
        {(list) => (
          <>
            <PaneRows>
              {list.map((session) => (
                <SessionRow
                  key={session.id}
                  session={session}
                  busy={busy}
                  onClose={() => close(() => apiClient.dropSession(session.id))}
                />
              ))}
            </PaneRows>
            {list.some(({ current }) => !current) && (
              <Button aria-disabled={busy} onClick={() => close(apiClient.dropOtherSessions)} className="self-start">
                {t('acc.close_others')}
              </Button>
            )}
          </>
        )}
      </ScreenState>
      <StickyMessage>
        <ActionLine error={error} />
      </StickyMessage>
    </PaneCard>
  )
}
