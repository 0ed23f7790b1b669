// A question that a widget's own page puts to the assistant of the screen on which it stands.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, asText } from '#base/values.ts'

export type ViewQuestion = { prompt: string; autoSend: boolean }

const VIEW_ASKS = 'brivok:vista-ask'

/** Answers whether somebody sends it, rather than putting it into a composer. */
export const askFromView = (question: ViewQuestion) =>
  !dispatchEvent(new CustomEvent(VIEW_ASKS, { detail: question, cancelable: true }))

/** `hear` answers true when it sends the question. */
export function useViewQuestions(hear: (question: ViewQuestion) => boolean) {
  const answer = useEffectEvent((event: Event) => {
    const { prompt, autoSend } = asRecord((event as CustomEvent).detail)
    const text = asText(prompt).trim()
    if (text && hear({ prompt: text, autoSend: autoSend !== false })) event.preventDefault()
  })
  useEffect(() => {
    const listener = (event: Event) => answer(event)
    addEventListener(VIEW_ASKS, listener)
    return () => removeEventListener(VIEW_ASKS, listener)
  }, [])
}
