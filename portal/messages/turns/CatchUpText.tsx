import { useEffect, useEffectEvent, useState } from 'react'
import { MarkdownLazy } from '../markdown/MarkdownLazy.tsx'

/**
 * The minimum time between two steps. It is slightly less than a frame at 60 Hz, so that no frame is skipped at 60 Hz.
 * Faster screens skip frames, so that the text appears at the same speed.
 */
const STEP_MS = 14
const FRAME_MS = 1000 / 60
const CHARS_LEFT_ON_TAB_RETURN = 40

/**
 * Returns the part of a text to show. Text arrives in bursts, and this hook reveals it evenly, but faster if much text
 * is waiting.
 */
export function useTextCatchUp(text: string, live: boolean) {
  const [length, setLength] = useState(live ? 0 : text.length)
  if (length > text.length || (length < text.length && document.hidden)) setLength(text.length)
  const caughtUp = length >= text.length
  const moving = live || !caughtUp

  const reveal = useEffectEvent((frames: number) => {
    // Reveal a tenth of the waiting text for each frame since the last step, so that slow rendering does not slow down
    // the text.
    const shareToReveal = 1 - 0.9 ** frames
    if (!caughtUp)
      setLength(Math.min(text.length, length + Math.max(2, Math.ceil((text.length - length) * shareToReveal))))
  })
  const skipAhead = useEffectEvent(() => setLength(Math.max(length, text.length - CHARS_LEFT_ON_TAB_RETURN)))

  useEffect(() => {
    if (caughtUp) return
    let lastStep = 0
    let frame = requestAnimationFrame(function onFrame(now) {
      frame = requestAnimationFrame(onFrame)
      if (now - lastStep < STEP_MS) return
      reveal(lastStep ? Math.round((now - lastStep) / FRAME_MS) : 1)
      lastStep = now
    })
    return () => cancelAnimationFrame(frame)
  }, [caughtUp])

  useEffect(() => {
    if (!moving) return
    const onVisibility = () => skipAhead()
    document.addEventListener('visibilitychange', onVisibility)
    return () => document.removeEventListener('visibilitychange', onVisibility)
  }, [moving])

  const endsInHalfACharacter = (text.codePointAt(length - 1) ?? 0) > 0xffff
  return { shown: text.slice(0, endsInHalfACharacter ? length - 1 : length), caughtUp }
}

type Props = {
  text: string
  live: boolean
  /** Called with `true` when the text begins to appear on screen, and with `false` when all of it is visible. */
  onWriting: (writing: boolean) => void
}

export function CatchUpText({ text, live, onWriting }: Props) {
  const { shown, caughtUp } = useTextCatchUp(text, live)
  const writing = live || !caughtUp
  useEffect(() => {
    if (!writing) return
    onWriting(true)
    return () => onWriting(false)
  }, [writing, onWriting])
  return <MarkdownLazy text={shown} writing={writing} />
}
