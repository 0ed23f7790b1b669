/*
 * Shows a task inside a message and opens its detail. `TaskCard` combines the data stored in the
 * card with the polled task and hands the result to `TaskSummary`, which only displays it. The
 * open task is kept in a selection shared by conversation, so all cards of that conversation see
 * the same one. On the chat screen the card only sets this selection; elsewhere the card that was
 * clicked renders the dialog itself.
 */
import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useId } from 'react'
import { useLocation } from 'react-router'
import { useNow } from '#base/useNow.ts'
import { asText } from '#base/values.ts'
import { closeTaskWorkspace, openTaskWorkspace, useTaskWorkspace } from '#conversations/chatPanels.ts'
import { makeRoomForPanel } from '#conversations/studio.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ArrowRightIcon, ClockIcon, ForkIcon } from '#locale/brivokUiIcons.ts'
import { formatDuration } from '#locale/formatDates.ts'
import type { Language } from '#locale/language.ts'
import { taskTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { trimmedText } from '../cards/parts/cardValues.ts'
import { isTaskState, TaskStatePill, taskTypeLabel } from './TaskStatePill.tsx'
import { type FetchedTask, taskQuery } from './taskQuery.ts'

const TaskWorkspace = lazyComponent(() => import('#chat/panels/TaskWorkspace.tsx'), 'TaskWorkspace')

/**
 * An open panel polls the same cached task every 3000 ms, and the card shows those results too.
 */
const POLL_MS = 4000

type Props = Partial<FetchedTask> & {
  failed?: boolean
  l: Language
  children?: ReactNode
}

export function TaskSummary({ state, type, objective, began, ended, failed, l, children }: Props) {
  const t = textsIn(l, taskTexts)
  const running = state === 'en_curso'
  // The clock is needed only for a running task. If the task could not be loaded, the time stands
  // still.
  const now = useNow(running && !failed)
  const end = running ? now : ended
  // Needs both ends, so a task without a start shows no time. The start comes from the server and
  // the current time from the browser, whose clock may be behind: `Math.max` turns a negative time
  // into 0.
  const elapsed = began && end && formatDuration(Math.max(0, Math.floor((end - began) / 1000)))
  const facts = [taskTypeLabel(type, l), elapsed].filter(Boolean).join(' · ')
  return (
    <div className="max-w-160">
      <CardFrame
        icon={type ? ForkIcon : ClockIcon}
        title={t(type ? 'work.parallel' : 'work.background')}
        description={objective && <span className="line-clamp-2">{objective}</span>}
        aside={<TaskStatePill state={failed ? undefined : state} l={l} />}
      >
        {(facts || children) && (
          <div className="-my-2 flex min-h-8 flex-wrap items-center justify-between gap-x-3">
            <p className="text-muted text-note tabular-nums">{facts}</p>
            {children}
          </div>
        )}
      </CardFrame>
    </div>
  )
}

export function TaskCard({ card: { datos }, l, cid }: CardProps) {
  const taskId = asText(datos.tarea)
  const { data: task, isError } = useQuery(taskQuery(taskId, POLL_MS))
  const { pathname } = useLocation()
  const origin = useId()
  // Outside a chat there is no `cid`, so the path serves as the key of the selection.
  const conversationId = cid || pathname
  const selection = useTaskWorkspace(conversationId)
  const onChatScreen = Boolean(cid) && pathname === `/c/${cid}`
  // On the chat screen each card of the selected task counts as expanded. Elsewhere the `origin`
  // must match too, or two cards of one task would both open a dialog.
  const expanded = selection?.taskId === taskId && (onChatScreen || selection.origin === origin)
  const objective = trimmedText(datos.objetivo) || task?.objective

  function toggle() {
    // Outside the chat, a second card of the same task is not expanded, so a click on it moves the
    // selection to that card instead of closing it.
    if (expanded) return closeTaskWorkspace()
    // Close the other panels. Otherwise they would hide the task's panel, and the click would seem to do nothing.
    if (onChatScreen) makeRoomForPanel(conversationId)
    openTaskWorkspace({ conversationId, taskId, objective, origin })
  }

  // The props after `{...task}` override the fetched values. Until the first response, the state
  // comes from the card, or is `en_curso` if the card's state is unknown. A card type without a
  // label is dropped, so the task then appears as background work.
  return (
    <>
      <TaskSummary
        {...task}
        state={task?.state || (isTaskState(datos.estado) ? datos.estado : 'en_curso')}
        type={task?.type || (taskTypeLabel(datos.tipo, l) && asText(datos.tipo))}
        objective={objective}
        failed={isError}
        l={l}
      >
        {taskId && (
          <ActionButton
            type="button"
            variant="ghost"
            aria-expanded={expanded}
            onClick={toggle}
            className="-mr-2 ml-auto px-2 font-semibold text-accent aria-expanded:bg-accent-soft print:hidden"
          >
            {textsIn(l, taskTexts)('work.view')}
            <ArrowRightIcon />
          </ActionButton>
        )}
      </TaskSummary>
      {expanded && !onChatScreen && (
        <ErrorBoundary>
          <TaskWorkspace selection={selection} forceDialog />
        </ErrorBoundary>
      )}
    </>
  )
}
