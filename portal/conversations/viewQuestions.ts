// A question that a widget's own page puts to the assistant of the screen on which it stands.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, asText } from '#base/values.ts'

export type ViewQuestion = { prompt: string; autoSend: boolean }
/** It was sent, stands in the composer, or did not find that one empty. */
export type ViewAnswer = 'sent' | 'placed' | 'refused'

const VIEW_ASKS = 'brivok:vista-ask'

export function sendViewQuestion(question: ViewQuestion) {
  const detail: ViewQuestion & { answer?: ViewAnswer } = { ...question }
  dispatchEvent(new CustomEvent(VIEW_ASKS, { detail }))
  return detail.answer
}

export function useViewQuestions(handle: (question: ViewQuestion) => ViewAnswer) {
  const answer = useEffectEvent((event: Event) => {
    const detail = asRecord((event as CustomEvent).detail)
    const prompt = asText(detail.prompt).trim()
    if (prompt) detail.answer = handle({ prompt, autoSend: detail.autoSend !== false })
  })
  useEffect(() => {
    const listener = (event: Event) => answer(event)
    addEventListener(VIEW_ASKS, listener)
    return () => removeEventListener(VIEW_ASKS, listener)
  }, [])
}
