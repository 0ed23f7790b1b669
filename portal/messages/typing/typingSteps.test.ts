/*
 * Plays the typing steps without timers and compares the sequence of visible texts. `framesOf`
 * applies each change as `useTyping` does, but ignores the delays.
 */
import { expect, test, vi } from 'vitest'
import { graphemes, nextTypingStep, stateAtSentenceStart, TYPING_DEFAULTS, type TypingPace } from './typingSteps.ts'

/** Returns the text on screen after each step of typing one sentence. */
function framesOf(sentence: string, pace: Partial<TypingPace>, reducedMotion = false): string {
  const letters = graphemes(sentence)
  const frames: string[] = []
  // Ends when the state moves on to the next sentence, or below when no step is left.
  for (let now = stateAtSentenceStart(0); now.sentence === 0; ) {
    const step = nextTypingStep(now, { ...TYPING_DEFAULTS, ...pace }, { letters, lastSentence: true, reducedMotion })
    if (!step) break
    now = { ...now, ...step[1] }
    const shown = [...letters.slice(0, now.typed), ...(now.typo?.plan.slice(0, now.typo.shown) ?? [])].join('')
    // Steps such as selecting or starting to delete leave the text unchanged and add no frame. A
    // final "|" in the result stands for the emptied text.
    if (shown !== frames.at(-1)) frames.push(shown)
  }
  return frames.join('|')
}

test.each([
  ['is typed and deleted by whole characters', 'a🇦🇷b', {}, false, 'a|a🇦🇷|a🇦🇷b|a🇦🇷|a|'],
  ['stays if it does not loop', 'ab', { loop: false }, false, 'a|ab'],
  ['is selected and then deleted at once', 'abc', { deleteMode: 'select' as const }, false, 'a|ab|abc|'],
  ['appears and disappears as a whole with reduced motion', 'abc', { mistakes: 1 }, true, 'abc|'],
  ['contains each mistake once and corrects it', 'aAñ', { mistakes: 1, loop: false }, false, 'a|aQ|aQñ|aQ|a|aA|aAñ'],
])('a sentence %s', (_, sentence, pace, still, expected) => {
  // With 0, each possible mistake happens, takes the first neighboring key and includes the next
  // letter. With a mistake rate of 0 there is still none.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  expect(framesOf(sentence, pace, still)).toBe(expected)
})
