/*
 * Runs the steps from `typingSteps.ts` on a timer. Each applied step creates a new `typing` state,
 * which makes the effect plan the following one, until no step is returned.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { graphemes, nextTypingStep, stateAtSentenceStart, type TypingPace } from './typingSteps.ts'

type Options = {
  started: boolean
  reducedMotion: boolean
  reverse: boolean
  onSentenceComplete?: (sentence: string, index: number) => void
}

/** Types the sentences one after the other. Returns the visible characters as `shown`, including typing mistakes. */
export function useTyping(
  sentences: string[],
  pace: TypingPace,
  { started, reducedMotion, reverse, onSentenceComplete }: Options,
) {
  const [typing, setTyping] = useState(() => stateAtSentenceStart(0))
  // `sentence` keeps counting across repetitions: with 3 sentences, 4 gives index 1. The minimum
  // of 1 avoids NaN for an empty list.
  const index = typing.sentence % Math.max(1, sentences.length)
  const sentence = sentences[index] ?? ''
  const letters = useMemo(() => (reverse ? graphemes(sentence).reverse() : graphemes(sentence)), [sentence, reverse])

  // Reads the latest `pace` without being a dependency, so a new settings object on each render
  // does not restart the timer.
  const planStep = useEffectEvent(() =>
    nextTypingStep(typing, pace, { letters, reducedMotion, lastSentence: index >= sentences.length - 1 }),
  )
  const reportSentence = useEffectEvent(() => onSentenceComplete?.(sentence, index))

  // Plan the next step again if the sentence or the setting for reduced motion changes.
  useEffect(() => {
    const step = started && planStep()
    if (!step) return
    const [delay, change] = step
    const timer = setTimeout(() => {
      // `sentence` is part of a change only when the next sentence begins, so the report comes
      // after the deletion, while `index` still points to the old one.
      if (change.sentence !== undefined) reportSentence()
      setTyping({ ...typing, ...change })
    }, delay)
    return () => clearTimeout(timer)
  }, [typing, letters, started, reducedMotion])

  return {
    index,
    shown: [...letters.slice(0, typing.typed), ...(typing.typo?.plan.slice(0, typing.typo.shown) ?? [])],
    selected: typing.selected,
    idle: typing.typed >= letters.length && !typing.deleting && !typing.typo,
  }
}
