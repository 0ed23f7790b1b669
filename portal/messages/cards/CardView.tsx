import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { REPORTED_CARD_KINDS, reportPresentationProblem } from '#core/presentationReport.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { needsPageReload } from '#kit/loading/lazyComponent.tsx'
import { cardRegistry } from './cardRegistry.tsx'
import type { CardProps, ChatCard } from './parseCard.ts'
import { FallbackCard, SummaryCard } from './SummaryCard.tsx'

function safeJson(value: unknown): string {
  try {
    return JSON.stringify(value)
  } catch {
    return ''
  }
}

function CardErrorNotice({ kind, retry, error }: { kind: string; retry: () => void; error: unknown }) {
  const [reported, setReported] = useState(false)
  useEffect(() => {
    const component = REPORTED_CARD_KINDS.includes(kind) ? kind : undefined
    void reportPresentationProblem('transcript', component).then(setReported)
  }, [kind])
  const summary = reported
    ? 'El problema quedó registrado para revisión automática.'
    : 'El resto de la conversación sigue disponible.'
  return (
    <div role="alert" lang="es">
      <SummaryCard title="No pudimos mostrar este detalle" summary={summary}>
        <ActionButton type="button" onClick={retry}>
          {needsPageReload(error) ? 'Volver a cargar la página' : 'Volver a intentar'}
        </ActionButton>
      </SummaryCard>
    </div>
  )
}

/** Renders a card. After a rendering error, tries again automatically, but only when the card's content has changed. */
function CardErrorBoundary({ card, children }: { card: ChatCard; children: ReactNode }) {
  const content = useMemo(() => safeJson(card), [card])
  return (
    <ErrorBoundary
      resetKey={content}
      fallback={(retry, error) => <CardErrorNotice kind={card.id} retry={retry} error={error} />}
    >
      {children}
    </ErrorBoundary>
  )
}

export function CardView(props: CardProps) {
  const Component = cardRegistry.get(props.card.id) ?? FallbackCard
  return (
    <CardErrorBoundary card={props.card}>
      <Component {...props} />
    </CardErrorBoundary>
  )
}
