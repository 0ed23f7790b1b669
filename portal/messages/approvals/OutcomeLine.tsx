import type { ComponentType } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { AlertCircleIcon, CheckCircleIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { lookUp } from '../cards/parts/cardValues.ts'

type Key = TextKey<typeof approvalTexts>
type Outcome = { text: Key; voucherText?: Key; className: string; Icon: ComponentType<{ className?: string }> }

const OUTCOMES: Record<string, Outcome> = {
  ejecutando: { text: 'approval.running', className: 'text-warn', Icon: InfinityLoader },
  ejecutada: { text: 'approval.done', voucherText: 'approval.sent', className: 'text-ok', Icon: CheckCircleIcon },
  denegada: { text: 'approval.denied', voucherText: 'approval.not_issued', className: 'text-muted', Icon: CloseIcon },
  fallida: { text: 'approval.failed', className: 'text-warn', Icon: AlertCircleIcon },
}

/**
 * The outcome of an approval. It is rendered even while it is empty, since screen readers do not announce a status that
 * appears together with its text.
 */
export function OutcomeLine({ state, issuesVouchers, l }: { state: string; issuesVouchers: boolean; l: Language }) {
  const t = textsIn(l, approvalTexts)
  const outcome = lookUp(OUTCOMES, state)
  return (
    <p role="status" className={classNames('flex gap-2 font-semibold empty:sr-only', outcome?.className)}>
      {outcome && <outcome.Icon className="mt-0.5 size-4" />}
      {outcome && t((issuesVouchers && outcome.voucherText) || outcome.text)}
    </p>
  )
}
