/*
 * Shows one or more sentences as if somebody were typing them. The props are split into typing
 * settings for `useTyping`, cursor settings for `TypingCursor`, and attributes for the outer
 * element. `useTyping` returns the visible letters, and the caret placed next to them tells the
 * cursor where to go.
 */
import { type ElementType, type HTMLAttributes, useEffect, useRef, useState } from 'react'
import { useReducedMotion } from '#base/useMediaQuery.ts'
import { clamp } from '#base/values.ts'
import { classNames } from '#core/ui/classNames.ts'
import { CURSOR_DEFAULTS, TypingCursor } from './TypingCursor.tsx'
import { TYPING_DEFAULTS } from './typingSteps.ts'
import { useTyping } from './useTyping.ts'
import './typing.css'

type Props = HTMLAttributes<HTMLElement> &
  Partial<typeof TYPING_DEFAULTS & typeof CURSOR_DEFAULTS> & {
    text: string | string[]
    as?: ElementType
    showCursor?: boolean
    hideCursorWhileTyping?: boolean
    typeEffect?: 'none' | 'fade' | 'blur' | 'rise'
    prefixColor?: string
    textColors?: string[]
    onSentenceComplete?: (sentence: string, index: number) => void
    startOnVisible?: boolean
    reverseMode?: boolean
  }

/** Splits props into two objects: those that have a default, with missing ones filled in, and all others. */
function splitPropsByDefaults<Known extends object, All extends Partial<Known>>(defaults: Known, props: All) {
  // Dropping undefined values first lets a prop that is passed as undefined fall back to its
  // default.
  const entries = Object.entries(props).filter(([, value]) => value !== undefined)
  const known: Known = { ...defaults, ...Object.fromEntries(entries.filter(([name]) => name in defaults)) }
  return [known, Object.fromEntries(entries.filter(([name]) => !(name in defaults))) as Omit<All, keyof Known>] as const
}

export function TypingText({
  text,
  as: Holder = 'div',
  className,
  showCursor = true,
  hideCursorWhileTyping = false,
  typeEffect = 'none',
  prefix = '',
  prefixColor,
  textColors = [],
  onSentenceComplete,
  startOnVisible = false,
  reverseMode: reverse = false,
  ...settings
}: Props) {
  const [pace, others] = splitPropsByDefaults(TYPING_DEFAULTS, settings)
  // Splits what the first call left over. With `typingSpeed`, `cursorColor` and `id`, the first
  // goes to `pace`, the second to `cursorSettings`, and `id` ends up on the outer element.
  const [cursorSettings, attributes] = splitPropsByDefaults(CURSOR_DEFAULTS, others)
  const holder = useRef<HTMLElement>(null)
  const caret = useRef<HTMLSpanElement>(null)
  const reducedMotion = useReducedMotion()
  const [started, setStarted] = useState(!startOnVisible)
  // Accepts a single string or a list. The array is new on each render, but `useTyping` depends on
  // the current string, so typing does not restart.
  const sentences = [text].flat()
  const { index, shown, selected, idle } = useTyping(sentences, pace, {
    started,
    reducedMotion,
    reverse,
    onSentenceComplete,
  })

  // Starts the typing once a tenth of the element is visible. `started` never returns to false, so
  // scrolling away does not stop it, and the cleanup disconnects the observer.
  useEffect(() => {
    if (started || !holder.current) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setStarted(true), {
      threshold: 0.1,
    })
    observer.observe(holder.current)
    return () => observer.disconnect()
  }, [started])

  // Marks the last `selected` letters: with 5 shown and 2 selected, positions 3 and 4. `undefined`
  // removes the attribute, whereas false would be written out as text.
  const letters = shown.map((letter, position) => (
    <span key={position} data-effect={typeEffect} data-selected={position >= shown.length - selected || undefined}>
      {letter}
    </span>
  ))
  const caretElement = <span ref={caret} className="typing-caret" />
  // The glide lasts longer at slower typing: 50 ms per letter gives 0.08 s, and a range from 40 to
  // 80 counts as 60 and gives 0.096 s.
  const speed = pace.variableSpeed ? (pace.variableSpeed.min + pace.variableSpeed.max) / 2 : pace.typingSpeed

  // Screen readers get the whole text at once, and the animated copy is hidden from them. In
  // reverse mode the letters arrive last first, so they are turned round for display and the caret
  // stands before them: "c", "bc", "abc". With no `textColors` the index is NaN, which yields no
  // color.
  return (
    <Holder ref={holder} className={classNames('typing-text', className)} {...attributes}>
      <span className="sr-only">{prefix + sentences.join(' ')}</span>
      <span aria-hidden="true" style={{ color: textColors[index % textColors.length] }}>
        {prefix && <span style={{ color: prefixColor }}>{prefix}</span>}
        {reverse && caretElement}
        {reverse ? letters.reverse() : letters}
        {!reverse && caretElement}
      </span>
      {showCursor && (
        <TypingCursor
          settings={cursorSettings}
          caret={caret}
          glideSeconds={clamp(0.0016 * speed, 0.06, 0.18)}
          hidden={hideCursorWhileTyping && !idle}
          reducedMotion={reducedMotion}
        />
      )}
    </Holder>
  )
}
