/*
 * Fills a task's panel with its state, its request and its activity. The task is polled here, and
 * the result drives the activity below: `childId` tells which history to read, and the change of
 * `running` to false triggers a last fetch of the rows. The query is shared with the card, so a
 * task that the card has already loaded appears without a skeleton.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { TaskWorkspaceSelection } from '#conversations/chatPanels.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { taskTexts } from '#locale/texts/agentWork.ts'
import { useTexts } from '#locale/translate.ts'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { FoldButton } from '../cards/parts/ExpandableRows.tsx'
import { LoadingSkeleton, TaskActivity } from './TaskActivity.tsx'
import { TaskStatePill, taskTypeLabel } from './TaskStatePill.tsx'
import { taskQuery } from './taskQuery.ts'
import { WORKSPACE_POLL_MS } from './useTaskActivity.ts'

/**
 * The content of a task's panel. Use the task's id as the `key`, so that another task does not start at the same scroll
 * position.
 */
export function TaskWorkspaceBody({ selection }: { selection: TaskWorkspaceSelection }) {
  const t = useTexts(taskTexts)
  const { data: task, isError, refetch } = useQuery(taskQuery(selection.taskId, WORKSPACE_POLL_MS))
  const [whole, setWhole] = useState(false)
  // Comes before the check for data, because a failed refetch keeps the earlier task. The failure
  // therefore replaces the whole panel, including the activity, which starts again at its end
  // after a successful retry.
  if (isError) return <FailedState message={t('work.unopened')} onRetry={refetch} />
  if (!task) {
    return (
      <div className="p-4">
        <LoadingSkeleton>{t('work.opening')}</LoadingSkeleton>
      </div>
    )
  }

  // The card's text wins, so the panel shows the same request as the card that opened it.
  const objective = selection.objective || task.objective
  const type = taskTypeLabel(task.type, t.language)
  // The heading cuts the request to two lines; the fold shows it in full, with its line breaks, in
  // a box that scrolls. An error is shown only for a failed task, even if another state comes with
  // one.
  return (
    <>
      <div className="wrap-anywhere flex flex-col gap-1.5 border-b px-4 py-3">
        <p className="flex flex-wrap items-center gap-x-1 text-muted text-note">
          <TaskStatePill state={task.state} l={t.language} />
          {type && ` · ${type}`}
        </p>
        {objective && (
          <>
            <p className="line-clamp-2 font-semibold text-card">{objective}</p>
            <FoldButton open={whole} onChange={setWhole} className="-ml-3 self-start">
              {t('work.request')}
            </FoldButton>
          </>
        )}
        {whole && (
          <ScrollBox label={t('work.whole_request')} className="max-h-[24vh] rounded-control bg-soft px-3 py-2.5">
            <p className="whitespace-pre-wrap text-compact leading-5">{objective}</p>
          </ScrollBox>
        )}
        {task.state === 'fallida' && task.error && <Warning role="alert">{task.error}</Warning>}
      </div>
      <TaskActivity taskId={selection.taskId} childId={task.childId} running={task.state === 'en_curso'} />
    </>
  )
}
