import { useEffect, useMemo, useRef } from 'react'
import { useElementSize } from '#base/useElementSize.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { DefaultErrorFallback, ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { assistantHeight } from '#kit/sections/AssistantSpacer.tsx'
import { ChatBubbleOvalLeftIcon } from '#locale/brivokUiIcons.ts'
import { assistantTexts } from '#locale/texts/assistant.ts'
import { useTexts } from '#locale/translate.ts'
import { SECTION_KEYS, useRefetchAfterAgentChanges } from './refetchAfterAgentChanges.ts'
import { SectionComposer } from './SectionComposer.tsx'
import type { ScreenConversation } from './useScreenConversation.ts'
import { useTranscriptToggle } from './useTranscriptToggle.ts'

const AssistantPanels = lazyComponent(() => import('./AssistantPanels.tsx'), 'AssistantPanels')

export type AssistantProps = {
  storageKey: string
  contextKey?: string
  titulo: string
  /** The queries to refetch after the assistant has changed data. By default, `SECTION_KEYS`. */
  queryKeys?: StaleKeys
  /** Whether to refetch every query on screen too, such as a workspace's list and its open record. */
  refreshesScreen?: boolean
}

const renderFailure = (retry: () => void, error: unknown) => (
  <div className="pointer-events-auto w-full max-w-155 rounded-card bg-surface shadow-float">
    <DefaultErrorFallback error={error} retry={retry} />
  </div>
)

/**
 * The assistant at the lower edge of its nearest positioned ancestor. It can grow upwards, but leaves space for the top
 * bar.
 */
export function SectionAssistant(props: AssistantProps & ScreenConversation) {
  const { storageKey, contextKey = storageKey, titulo, transcriptCid: cid, workCid, busy } = props
  const t = useTexts(assistantTexts)
  const screen = useMemo(() => ({ storageKey, contextKey, titulo }), [storageKey, contextKey, titulo])
  const dock = useRef<HTMLElement>(null)
  const toggleButton = useRef<HTMLButtonElement>(null)
  const transcript = useTranscriptToggle(cid !== undefined, dock)
  useRefetchAfterAgentChanges(cid, busy, props.queryKeys ?? SECTION_KEYS, props.refreshesScreen ?? false)

  const [column, { height }] = useElementSize()
  useEffect(() => assistantHeight.set(height), [height])
  useEffect(() => () => assistantHeight.set(0), [])

  const toggleLabel = t(transcript.open ? 'assist.hide' : 'assist.show')
  const toggle = cid && (
    <IconButton
      ref={toggleButton}
      label={toggleLabel}
      title={toggleLabel}
      aria-expanded={transcript.open}
      aria-controls={transcript.panelId}
      onClick={transcript.toggle}
      className="stays-at-rest rounded-full aria-expanded:bg-accent-soft aria-expanded:text-accent"
    >
      <ChatBubbleOvalLeftIcon />
    </IconButton>
  )

  return (
    <aside
      ref={dock}
      aria-label={t('assist.dock')}
      onFocus={() => void AssistantPanels.preload()}
      className="pointer-events-none absolute inset-x-0 top-15 bottom-2.5 z-19 flex flex-col justify-end px-3 sm:bottom-4 sm:px-4 print:hidden pointer-coarse:cramped:not-focus-within:hidden"
    >
      <div ref={column} className="flex min-h-0 flex-col items-center justify-end gap-2">
        {cid && (
          <ErrorBoundary resetKey={cid} fallback={renderFailure}>
            <AssistantPanels
              key={cid}
              cid={cid}
              working={workCid !== undefined}
              screen={screen}
              transcript={transcript}
              onAnswerClosed={() => toggleButton.current?.focus()}
            />
          </ErrorBoundary>
        )}
        <SectionComposer
          screen={screen}
          cid={cid}
          busy={busy}
          loadingChat={props.loadingChat}
          onSent={props.onSent}
          toggle={toggle}
        />
      </div>
    </aside>
  )
}
