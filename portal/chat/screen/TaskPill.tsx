import { useQuery } from '@tanstack/react-query'
import { memo } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { refreshConversationWhenIdle } from '#conversations/loading.ts'
import { markTaskSeen, useTaskSeenAt } from '#conversations/tasksSeen.ts'
import { activeTasksQuery } from '#core/queries.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, CheckIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { PILL } from './pills.tsx'

/**
 * Tells the user that a background task of this conversation has ended. If there are several unseen tasks, shows only
 * the latest.
 */
export const TaskPill = memo(function TaskPill({ conversationId }: { conversationId: string }) {
  const t = useTexts(commonTexts, chatTexts)
  const seenAt = useTaskSeenAt(conversationId)
  const task = useQuery(activeTasksQuery)
    .data?.tareas.filter(
      ({ conv, estado, finished_at = 0 }) => conv === conversationId && estado !== 'en_curso' && finished_at > seenAt,
    )
    .sort((a, b) => (a.finished_at ?? 0) - (b.finished_at ?? 0))
    .at(-1)
  if (!task) return null

  const done = task.estado === 'lista'
  const ending = task.estado === 'cancelada' ? 'task.cancelled' : 'task.failed'
  function dismiss() {
    markTaskSeen(conversationId, task?.finished_at)
    returnFocusToComposer(conversationId)
  }
  function showResult() {
    dismiss()
    void refreshConversationWhenIdle(conversationId)
  }

  return (
    <div role="status" className={classNames(PILL, 'h-10 self-center pr-1.5 text-compact')}>
      {done ? <CheckIcon className="text-ok" /> : <AlertCircleIcon className="text-warn" />}
      <span ref={announceToScreenReaders} className="truncate">
        {t(done ? 'task.done' : ending)} “{task.etiqueta}”
      </span>
      <ActionButton
        type="button"
        variant="secondary"
        size="sm"
        onClick={showResult}
        className="ml-1 rounded-full border-0 px-3"
      >
        {t('task.view')}
      </ActionButton>
      <IconButton label={t('c.cerrar')} onClick={dismiss} className="-ml-1 size-7 rounded-full [&_svg]:size-3.5">
        <CloseIcon />
      </IconButton>
    </div>
  )
})
