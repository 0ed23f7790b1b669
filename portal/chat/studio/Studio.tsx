import { useStudio } from '#conversations/studio.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

export const SectionStudioPanel = lazyComponent(() => import('./SectionStudioPanel.tsx'), 'SectionStudioPanel')
const LiveButton = lazyComponent(() => import('./LiveButton.tsx'), 'LiveButton')

export type StudioProps = { conversationId: string; streaming: boolean }

/** A button for the top bar, shown once the agent has begun to build something in the conversation. */
export function StudioToggle(props: StudioProps) {
  return (
    useStudio(props.conversationId) && (
      <ErrorBoundary fallback={() => null}>
        <LiveButton {...props} />
      </ErrorBoundary>
    )
  )
}

/** The live preview, for a screen that has no other side panel. */
export function StudioSidePanel(props: StudioProps) {
  return (
    useStudio(props.conversationId)?.open && (
      <ErrorBoundary>
        <SectionStudioPanel key={props.conversationId} {...props} />
      </ErrorBoundary>
    )
  )
}
