/*
 * Decides what happens next in a typing animation, without timers or rendering. The caller holds a
 * `Typing` state, asks `nextTypingStep` for a delay and a partial change, merges the change after
 * the delay and asks again. A sentence is typed, possibly with mistakes that are corrected, then
 * rests and is deleted before the next begins.
 */
import { planTypo } from './typos.ts'

/**
 * Times are in milliseconds. `TypingText` recognizes typing props by these keys, so
 * `variableSpeed` must be listed even though its default is undefined.
 */
export const TYPING_DEFAULTS = {
  typingSpeed: 50,
  initialDelay: 0,
  pauseDuration: 2000,
  deletingSpeed: 30,
  deleteMode: 'backspace' as 'backspace' | 'select',
  loop: true,
  /** The rate of typing mistakes, from 0 (none) to 1 (about one letter in six). */
  mistakes: 0,
  variableSpeed: undefined as { min: number; max: number } | undefined,
}
export type TypingPace = typeof TYPING_DEFAULTS

export type Typing = {
  /** How many sentences were typed before this one, including repetitions. */
  sentence: number
  typed: number
  selected: number
  deleting: boolean
  /**
   * The wrong characters follow the `typed` letters on screen but are not counted in `typed`.
   */
  typo?: { plan: string[]; shown: number; fixing: boolean }
  lastTypoAt?: number
}
type TypingStep = [delay: number, change: Partial<Typing>]

/**
 * `lastTypoAt` is set explicitly because this object is merged into the old state, where a missing
 * key would keep its value.
 */
export const stateAtSentenceStart = (sentence: number): Typing => ({
  sentence,
  typed: 0,
  selected: 0,
  deleting: false,
  lastTypoAt: undefined,
})

/**
 * Keeps a flag or a combined emoji in one piece. The fallback splits by code points, so a flag
 * would appear in two steps.
 */
export function graphemes(text: string): string[] {
  return Intl.Segmenter ? Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment) : [...text]
}

const randomBetween = (min: number, max: number) => min + Math.random() * (max - min)
const keystrokeDelay = ({ variableSpeed, typingSpeed }: TypingPace) =>
  variableSpeed ? randomBetween(variableSpeed.min, variableSpeed.max) : typingSpeed

function nextDeletingStep({ sentence, typed, selected }: Typing, pace: TypingPace, reducedMotion: boolean): TypingStep {
  if (typed === 0) return [0, stateAtSentenceStart(sentence + 1)]
  if (reducedMotion) return [0, { typed: 0 }]
  if (pace.deleteMode === 'backspace') return [pace.deletingSpeed, { typed: typed - 1 }]
  if (selected < typed) return [pace.deletingSpeed, { selected: selected + 1 }]
  // Leaves the full selection visible for a moment: 240 ms at the default speed of 30, and never
  // less than 160.
  return [Math.max(160, 8 * pace.deletingSpeed), { typed: 0, selected: 0 }]
}

/**
 * Types the rest of the plan, pauses, deletes it one by one and pauses again. Clearing `typo`
 * leaves `typed` as it was, so the intended letter comes next.
 */
function nextTypoStep(typo: NonNullable<Typing['typo']>, pace: TypingPace): TypingStep {
  const withShown = (shown: number) => ({ typo: { ...typo, shown } })
  if (typo.fixing && typo.shown === 0) return [randomBetween(90, 230), { typo: undefined }]
  if (typo.fixing) return [Math.max(45, pace.deletingSpeed), withShown(typo.shown - 1)]
  if (typo.shown < typo.plan.length) return [keystrokeDelay(pace), withShown(typo.shown + 1)]
  return [randomBetween(260, 580), { typo: { ...typo, fixing: true } }]
}

type Situation = {
  /** The characters of the sentence, in the order of typing. */
  letters: string[]
  lastSentence: boolean
  /** Whether the user prefers reduced motion. */
  reducedMotion: boolean
}

/**
 * Returns the next step and the delay before it. Returns undefined if the last sentence is complete and should stay.
 */
export function nextTypingStep(now: Typing, pace: TypingPace, situation: Situation): TypingStep | undefined {
  const { letters, lastSentence, reducedMotion } = situation
  if (now.deleting) return nextDeletingStep(now, pace, reducedMotion)
  if (now.typo) return reducedMotion ? [0, { typo: undefined }] : nextTypoStep(now.typo, pace)
  const wanted = letters[now.typed]
  // No letter is left, so the sentence is complete. An empty sentence gets here at once.
  if (wanted === undefined) return pace.loop || !lastSentence ? [pace.pauseDuration, { deleting: true }] : undefined
  const wait = now.typed === 0 ? pace.initialDelay : 0
  if (reducedMotion) return [wait, { typed: letters.length }]
  // The first letter is never mistyped. After a correction `typed` is unchanged, so without the
  // check of `lastTypoAt` the same letter could go wrong again and again.
  const plan = now.typed > 0 && now.lastTypoAt !== now.typed && planTypo(wanted, letters[now.typed + 1], pace.mistakes)
  const change = plan ? { typo: { plan, shown: 1, fixing: false }, lastTypoAt: now.typed } : { typed: now.typed + 1 }
  return [wait + keystrokeDelay(pace), change]
}
