/*
 * Draws the blinking cursor and keeps it on an invisible caret element that moves with the text.
 * After a render or a resize, `follow` measures the caret, compares it with the last applied
 * position and writes the new one directly to the DOM, without React state.
 */
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { classNames } from '#core/ui/classNames.ts'

export const CURSOR_DEFAULTS = {
  cursorStyle: 'character' as 'character' | 'bar' | 'block' | 'underscore',
  cursorCharacter: '|',
  cursorColor: 'currentColor',
  cursorClassName: '',
  /** Half the duration of a blink, in seconds. */
  cursorBlinkDuration: 0.5,
  cursorGlide: true,
}

const SHAPES = {
  character: '',
  bar: 'h-[1.1em] w-0.5 rounded-full bg-current',
  block: 'h-[1.1em] w-[0.55em] bg-current',
  underscore: 'h-[1.1em] w-[0.55em] border-current border-b-2',
}

type Props = {
  settings: typeof CURSOR_DEFAULTS
  caret: RefObject<HTMLElement | null>
  glideSeconds: number
  hidden: boolean
  reducedMotion: boolean
}

/**
 * The cursor of a typed text. Moves to the position of the `caret` element, and must come after that element in the
 * same positioned parent.
 */
export function TypingCursor({ settings, caret, glideSeconds, hidden, reducedMotion }: Props) {
  const cursor = useRef<HTMLSpanElement>(null)
  // Undefined until the first placement, which therefore jumps instead of gliding in from the
  // corner.
  const lastPosition = useRef<{ x: number; y: number }>(undefined)

  const follow = useEffectEvent((resized: boolean) => {
    if (!cursor.current || !caret.current) return
    const [before, x, y] = [lastPosition.current, caret.current.offsetLeft, caret.current.offsetTop]
    // Also leaves the blinking alone when a render has not moved the caret.
    if (before && Math.abs(before.x - x) < 0.5 && Math.abs(before.y - y) < 0.5) return
    // Glides only within a line. If the text wraps, `y` changes by more than a pixel and the
    // cursor jumps.
    const glides = before && !resized && settings.cursorGlide && !reducedMotion && Math.abs(before.y - y) <= 1
    lastPosition.current = { x, y }
    cursor.current.style.setProperty('--glide', `${glides ? glideSeconds : 0}s`)
    cursor.current.style.translate = `${x}px ${y}px`
    // Restart the blinking with each character, so that the cursor is solid during typing.
    if (!resized) for (const blink of cursor.current.firstElementChild?.getAnimations() ?? []) blink.currentTime = 0
  })

  // Has no dependency list on purpose: it must measure after every render, and before the browser
  // paints, or the cursor would lag behind the new letter.
  useLayoutEffect(() => follow(false))

  // A resize can wrap the text differently without a render, so the parent is observed too.
  useEffect(() => {
    const holder = cursor.current?.parentElement
    if (!holder) return
    const observer = new ResizeObserver(() => follow(true))
    observer.observe(holder)
    return () => observer.disconnect()
  }, [])

  return (
    <span ref={cursor} aria-hidden="true" className="typing-cursor" style={{ opacity: hidden ? 0 : 1 }}>
      <span
        className={classNames(SHAPES[settings.cursorStyle], settings.cursorClassName)}
        style={{ color: settings.cursorColor, animationDuration: `${Math.max(0, 2 * settings.cursorBlinkDuration)}s` }}
      >
        {settings.cursorStyle === 'character' && settings.cursorCharacter}
      </span>
    </span>
  )
}
