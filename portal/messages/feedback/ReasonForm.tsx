import { type FormEvent, useEffect, useId, useRef, useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { feedbackTexts } from '#locale/texts/feedback.ts'
import { useTexts } from '#locale/translate.ts'
import type { AnswerFeedback } from './useAnswerVote.ts'

const FEEDBACK_REASONS = ['datos', 'no_pedido', 'confuso', 'lento', 'otro'] as const
const MAX_DETAIL_LENGTH = 300

type Props = { onSend: (feedback: AnswerFeedback) => void; onCancel: () => void }

/** Asks why an answer did not help. Neither a reason nor a text is required. */
export function ReasonForm({ onSend, onCancel }: Props) {
  const t = useTexts(commonTexts, feedbackTexts)
  const titleId = useId()
  const form = useRef<HTMLFormElement>(null)
  const [motivo, setMotivo] = useState<string>()
  const [detail, setDetail] = useState('')

  useEffect(() => {
    form.current?.focus({ preventScroll: true })
    form.current?.scrollIntoView({ block: 'nearest' })
  }, [])

  function submit(event: FormEvent) {
    event.preventDefault()
    onSend({ valor: 'no_util', motivo, detalle: detail.trim() || undefined })
  }

  return (
    <form
      ref={form}
      role="dialog"
      tabIndex={-1}
      aria-labelledby={titleId}
      onSubmit={submit}
      onKeyDown={({ key }) => key === 'Escape' && onCancel()}
      className="mt-1.5 ml-1.5 flex max-w-85 animate-pop-in flex-col gap-2.5 rounded-card border bg-surface p-3.5 text-ink outline-none"
    >
      <p id={titleId} className="font-semibold text-body">
        {t('fb.titulo')}
      </p>
      <div className="flex flex-wrap gap-1.5">
        {FEEDBACK_REASONS.map((reason) => (
          <ToggleChip
            key={reason}
            pressed={reason === motivo}
            onClick={() => setMotivo(reason === motivo ? undefined : reason)}
          >
            {t(`fb.${reason}`)}
          </ToggleChip>
        ))}
      </div>
      <textarea
        rows={2}
        maxLength={MAX_DETAIL_LENGTH}
        aria-label={t('fb.detalle')}
        placeholder={t('fb.detalle')}
        value={detail}
        onChange={(event) => setDetail(event.target.value)}
        className="field h-auto resize-none py-2 text-compact"
      />
      <div className="flex justify-end gap-2">
        <ActionButton type="button" variant="ghost" onClick={onCancel}>
          {t('c.cancelar')}
        </ActionButton>
        <ActionButton variant="dark">{t('fb.enviar')}</ActionButton>
      </div>
    </form>
  )
}
