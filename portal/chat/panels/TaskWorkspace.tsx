/*
 * Frames the details of one task, either as a column beside the chat or as an overlay. The error
 * boundary is keyed by the task id, so choosing another task remounts the body and drops an error
 * left by the previous one.
 */
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { closeTaskWorkspace, type TaskWorkspaceSelection } from '#conversations/chatPanels.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { taskTexts } from '#locale/texts/agentWork.ts'
import { useTexts } from '#locale/translate.ts'
import { TaskWorkspaceBody } from '#messages/tasks/TaskWorkspaceBody.tsx'
import { PanelFrame, PanelHeader } from './PanelFrame.tsx'

const WIDE = '(min-width: 1280px)'

type Props = {
  selection: TaskWorkspaceSelection
  /** Whether to show an overlay in every case. Screens other than the chat have no room for a column. */
  forceDialog?: boolean
}

export function TaskWorkspace({ selection, forceDialog = false }: Props) {
  const t = useTexts(taskTexts)
  // A column needs both a window of at least 1280px and no `forceDialog`. At 1279px, or with
  // `forceDialog` at any width, the frame becomes an overlay and takes the other width class.
  const column = useMediaQuery(WIDE) && !forceDialog
  return (
    <PanelFrame
      label={t('work.details')}
      onClose={closeTaskWorkspace}
      overlay={!column}
      className={column ? 'w-[clamp(360px,32vw,480px)]' : 'w-130 max-w-full'}
    >
      <PanelHeader title={t('work.details')} closeLabel={t('work.close')} onClose={closeTaskWorkspace} />
      <ErrorBoundary key={selection.taskId}>
        <TaskWorkspaceBody selection={selection} />
      </ErrorBoundary>
    </PanelFrame>
  )
}
