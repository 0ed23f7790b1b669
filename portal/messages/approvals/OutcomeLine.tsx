import type { ComponentType } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { AlertCircleIcon, CheckCircleIcon, CloseIcon, InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { lookUp } from '../cards/parts/cardValues.ts'

type Key = TextKey<typeof approvalTexts>
type Outcome = { text: Key; ofVouchers?: Key; look: string; Icon: ComponentType<{ className?: string }> }

const OUTCOMES: Record<string, Outcome> = {
  ejecutando: { text: 'approval.running', look: 'text-warn', Icon: InfinityLoader },
  ejecutada: { text: 'approval.done', ofVouchers: 'approval.sent', look: 'text-ok', Icon: CheckCircleIcon },
  denegada: { text: 'approval.denied', ofVouchers: 'approval.not_issued', look: 'text-muted', Icon: CloseIcon },
  fallida: { text: 'approval.failed', look: 'text-warn', Icon: AlertCircleIcon },
  gone: { text: 'approval.gone', look: 'text-muted', Icon: InfoCircleIcon },
}

/**
 * The outcome of an approval. Rendered even while it is empty, since screen readers do not announce a status that
 * appears together with its text.
 */
export function OutcomeLine({ state, issues, l }: { state: string; issues: boolean; l: Language }) {
  const t = textsIn(l, approvalTexts)
  const outcome = lookUp(OUTCOMES, state)
  return (
    <p role="status" className={classNames('flex gap-2 font-semibold empty:sr-only', outcome?.look)}>
      {outcome && <outcome.Icon className="mt-0.5 size-4" />}
      {outcome && t((issues && outcome.ofVouchers) || outcome.text)}
    </p>
  )
}
