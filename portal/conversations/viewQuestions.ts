// Some widgets show a page of their own. That page can ask the assistant of the surrounding screen a question.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, asText } from '#base/values.ts'

export type ViewQuestion = { prompt: string; autoSend: boolean }
/** The question was sent, was put into the composer, or was not accepted because the user had typed something there. */
export type ViewQuestionOutcome = 'sent' | 'placed' | 'rejected'

const VIEW_QUESTION_EVENT = 'brivok:vista-ask'

export function sendViewQuestion(question: ViewQuestion) {
  const detail: ViewQuestion & { answer?: ViewQuestionOutcome } = { ...question }
  dispatchEvent(new CustomEvent(VIEW_QUESTION_EVENT, { detail }))
  return detail.answer
}

export function useViewQuestions(handle: (question: ViewQuestion) => ViewQuestionOutcome) {
  const answer = useEffectEvent((event: Event) => {
    const detail = asRecord((event as CustomEvent).detail)
    const prompt = asText(detail.prompt).trim()
    if (prompt) detail.answer = handle({ prompt, autoSend: detail.autoSend !== false })
  })
  useEffect(() => {
    const listener = (event: Event) => answer(event)
    addEventListener(VIEW_QUESTION_EVENT, listener)
    return () => removeEventListener(VIEW_QUESTION_EVENT, listener)
  }, [])
}
