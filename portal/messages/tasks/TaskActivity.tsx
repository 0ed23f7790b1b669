/*
 * Shows what a task has written and done, as a scrollable list that follows its newest row.
 * `useTaskActivity` supplies the rows and the requests, `useAutoScrollToEnd` controls the scroll
 * position, and `TaskActivity` connects the two. The scroll hook finds its anchor by looking for
 * the first `li`, so each row must remain a list item.
 */
import { memo } from 'react'
import { describeToolDone } from '#conversations/tools/describeTool.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ArrowDownIcon, CheckIcon, LockIcon, NoticeIcon } from '#locale/brivokUiIcons.ts'
import { useLanguage } from '#locale/language.ts'
import { taskTexts } from '#locale/texts/agentWork.ts'
import { useTexts } from '#locale/translate.ts'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { MarkdownLazy } from '../markdown/MarkdownLazy.tsx'
import { type ActivityRow, activityRowKey } from './collectTaskActivity.ts'
import { useAutoScrollToEnd } from './useAutoScrollToEnd.ts'
import { useTaskActivity } from './useTaskActivity.ts'

export function LoadingSkeleton({ children }: { children: string }) {
  return (
    <div role="status" className="space-y-3 text-muted text-note">
      <p>{children}</p>
      {['w-4/5', 'w-full', 'w-3/5'].map((width) => (
        <div key={width} className={classNames('h-3.5 animate-pulse rounded-full bg-soft', width)} />
      ))}
    </div>
  )
}

type RowProps = { row: ActivityRow; platformName: ReturnType<typeof usePlatformName> }

/**
 * `memo` skips a row while `row` and `platformName` keep their identity, so a poll that adds rows
 * does not have to render the older Markdown again.
 */
const TaskActivityRow = memo(function TaskActivityRow({ row, platformName }: RowProps) {
  const language = useLanguage()
  // Blank assistant rows were already removed by `collectTaskActivity`. After this branch only
  // tool rows remain, which have `ok`, `name` and `args`.
  if (row.role === 'assistant') {
    return (
      <li>
        <MarkdownLazy text={row.content ?? ''} />
      </li>
    )
  }
  const Icon = row.ok ? CheckIcon : NoticeIcon
  return (
    <li className={classNames('wrap-anywhere flex gap-2 text-compact', row.ok ? 'text-muted' : 'text-warn')}>
      <Icon className="mt-px size-4" />
      {describeToolDone(row.name, row.args, row.ok, platformName, language, row.result)}
    </li>
  )
})

/**
 * While `childId` is undefined the activity query is disabled and does not count as loading, so
 * the empty state appears instead of the skeleton.
 */
export function TaskActivity({ taskId, childId, running }: { taskId: string; childId?: string; running: boolean }) {
  const t = useTexts(taskTexts)
  const platformName = usePlatformName()
  const { activity, loading, loadingEarlier, loadEarlier, retry } = useTaskActivity(taskId, childId, running)
  const { ref, isAwayFromEnd, setFollowing } = useAutoScrollToEnd()
  const rows = activity?.messages ?? []

  function loadEarlierRows() {
    // Must come before the request. While the box is following, added rows would make it jump to
    // the end; once it is not, the hook keeps the visible rows in place. The call also moves the
    // focus to the box, because the button is disabled during the request.
    setFollowing(false)
    void loadEarlier()
  }

  // The section keeps a single child, whose size the scroll hook watches. The button to the latest
  // row and the line for a failed request are outside the section, so they do not scroll away with
  // the rows. The empty state also waits for `retry` to be undefined, since a failed request does
  // not prove that there is no activity.
  return (
    <>
      <div className="relative min-h-0 flex-1">
        <section
          ref={ref}
          aria-label={t('work.activity')}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
          tabIndex={0}
          className="relative h-full overflow-y-auto -outline-offset-2 keeps-own-position"
        >
          <div className="flex flex-col gap-4 p-4">
            {activity?.more && (
              <ActionButton type="button" disabled={loadingEarlier} onClick={loadEarlierRows} className="self-center">
                {t('work.earlier')}
              </ActionButton>
            )}
            {loading && <LoadingSkeleton>{t('work.loading')}</LoadingSkeleton>}
            <ol className="space-y-3 empty:hidden">
              {rows.map((row) => (
                <TaskActivityRow key={activityRowKey(row)} row={row} platformName={platformName} />
              ))}
            </ol>
            {!rows.length && !loading && !retry && (
              <EmptyState>{t(running ? 'work.nothing_yet' : 'work.nothing')}</EmptyState>
            )}
            {Boolean(activity?.ocultos) && <CardNote icon={LockIcon}>{t('work.withheld')}</CardNote>}
          </div>
        </section>
        {isAwayFromEnd && (
          <ActionButton
            type="button"
            onClick={() => setFollowing(true)}
            className="absolute bottom-3 left-1/2 -translate-x-1/2 rounded-full border-0 bg-surface shadow-float"
          >
            <ArrowDownIcon />
            {t('work.latest')}
          </ActionButton>
        )}
      </div>
      {retry && <FailedLine lead={t('work.unread')} onRetry={retry} className="m-3" />}
    </>
  )
}
