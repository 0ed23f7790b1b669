import type { ReactNode } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ErrorBoundary, getRetryLabelKey } from '#kit/loading/ErrorBoundary.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'

function FailedPart({ retry, error }: { retry: () => void; error: unknown }) {
  const t = useTexts(commonTexts, kitTexts, messageTexts)
  return (
    <p role="status" className="flex flex-wrap items-center gap-x-3 text-compact text-muted">
      {t('msg.load_failed')}
      <ActionButton type="button" size="sm" onClick={retry}>
        {t(getRetryLabelKey(error))}
      </ActionButton>
    </p>
  )
}

const renderFailedPart = (retry: () => void, error: unknown) => <FailedPart retry={retry} error={error} />

// biome-ignore lint/suspicious/noConsole: the only message that the portal logs
const logRenderError = (error: unknown) => console.error('[tarjeta] no se pudo dibujar', error)

/** Wraps each tool result, text and timeline of an answer, so that an error while rendering affects only that part. */
export function ToolResultBoundary({ loading, children }: { loading?: string; children: ReactNode }) {
  const waiting = loading && (
    <p role="status" className="animate-pulse text-compact text-muted">
      {loading}
    </p>
  )
  return (
    <ErrorBoundary fallback={renderFailedPart} onError={logRenderError} loading={waiting}>
      {children}
    </ErrorBoundary>
  )
}
