// Lets the page inside a widget ask a question, which the assistant of the surrounding screen receives.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, asText } from '#base/values.ts'

export type WidgetQuestion = { prompt: string; autoSend: boolean }
/**
 * Whether the question was sent, was put into the composer, or was rejected because the composer already contained a
 * text.
 */
export type WidgetQuestionOutcome = 'sent' | 'placed' | 'rejected'

const WIDGET_QUESTION_EVENT = 'brivok:vista-ask'

export function sendWidgetQuestion(question: WidgetQuestion) {
  const detail: WidgetQuestion & { answer?: WidgetQuestionOutcome } = { ...question }
  dispatchEvent(new CustomEvent(WIDGET_QUESTION_EVENT, { detail }))
  return detail.answer
}

export function useWidgetQuestions(onQuestion: (question: WidgetQuestion) => WidgetQuestionOutcome) {
  const answer = useEffectEvent((event: Event) => {
    const detail = asRecord((event as CustomEvent).detail)
    const prompt = asText(detail.prompt).trim()
    if (prompt) detail.answer = onQuestion({ prompt, autoSend: detail.autoSend !== false })
  })
  useEffect(() => {
    const listener = (event: Event) => answer(event)
    addEventListener(WIDGET_QUESTION_EVENT, listener)
    return () => removeEventListener(WIDGET_QUESTION_EVENT, listener)
  }, [])
}
