// Some widgets show a page of their own. That page can ask the assistant of the surrounding screen a question.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, asText } from '#base/values.ts'

export type WidgetQuestion = { prompt: string; autoSend: boolean }
/** The question was sent, was put into the composer, or was not accepted because the user had typed something there. */
export type WidgetQuestionOutcome = 'sent' | 'placed' | 'rejected'

const WIDGET_QUESTION_EVENT = 'brivok:vista-ask'

export function sendWidgetQuestion(question: WidgetQuestion) {
  const detail: WidgetQuestion & { answer?: WidgetQuestionOutcome } = { ...question }
  dispatchEvent(new CustomEvent(WIDGET_QUESTION_EVENT, { detail }))
  return detail.answer
}

export function useWidgetQuestions(handle: (question: WidgetQuestion) => WidgetQuestionOutcome) {
  const answer = useEffectEvent((event: Event) => {
    const detail = asRecord((event as CustomEvent).detail)
    const prompt = asText(detail.prompt).trim()
    if (prompt) detail.answer = handle({ prompt, autoSend: detail.autoSend !== false })
  })
  useEffect(() => {
    const listener = (event: Event) => answer(event)
    addEventListener(WIDGET_QUESTION_EVENT, listener)
    return () => removeEventListener(WIDGET_QUESTION_EVENT, listener)
  }, [])
}
