import { useState } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { useExpiry } from '#base/useExpiry.ts'
import { ThumbUpIcon } from '#locale/brivokUiIcons.ts'
import { feedbackTexts } from '#locale/texts/feedback.ts'
import { useTexts } from '#locale/translate.ts'
import { TurnActionButton } from '../turns/TurnActions.tsx'
import { ReasonForm } from './ReasonForm.tsx'
import { type AnswerFeedback, useAnswerVote } from './useAnswerVote.ts'

const THANKS_MS = 3500
const THUMB = 'aria-pressed:bg-transparent aria-pressed:text-accent! aria-pressed:[&_svg]:fill-accent/25'

/** The buttons to rate an answer. `fromEnd` is the number of user messages after it. */
export function FeedbackButtons({ cid, fromEnd }: { cid: string; fromEnd: number }) {
  const t = useTexts(feedbackTexts)
  const { valor, record } = useAnswerVote(cid, fromEnd)
  const [stage, setStage] = useState<'asking' | 'thanking'>()
  const thumbDown = useFocusAfterViewChange<HTMLButtonElement>(stage === 'asking')

  useExpiry(stage === 'thanking', THANKS_MS, () => setStage(undefined))

  function vote(next: AnswerFeedback['valor']) {
    setStage(undefined)
    void record({ valor: next })
  }

  function clickThumbDown() {
    if (valor === 'no_util') vote(null)
    else setStage(stage === 'asking' ? undefined : 'asking')
  }

  async function sendReason(feedback: AnswerFeedback) {
    setStage(undefined)
    if (await record(feedback)) setStage('thanking')
  }

  return (
    <>
      <TurnActionButton
        label={t('fb.util')}
        aria-pressed={valor === 'util'}
        onClick={() => vote(valor === 'util' ? null : 'util')}
        className={THUMB}
      >
        <ThumbUpIcon />
      </TurnActionButton>
      <TurnActionButton
        ref={thumbDown}
        label={t('fb.no_util')}
        aria-pressed={valor === 'no_util'}
        aria-expanded={stage === 'asking'}
        onClick={clickThumbDown}
        className={THUMB}
      >
        <ThumbUpIcon className="-scale-y-100" />
      </TurnActionButton>
      {stage === 'thanking' && (
        <span role="status" data-keeps-row="" className="animate-fade-in px-1.5 text-ok">
          <span ref={announceToScreenReaders}>{t('fb.gracias')}</span>
        </span>
      )}
      {stage === 'asking' && (
        <div className="order-last basis-full">
          <ReasonForm onSend={sendReason} onCancel={() => setStage(undefined)} />
        </div>
      )}
    </>
  )
}
