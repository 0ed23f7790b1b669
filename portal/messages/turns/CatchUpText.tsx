import { useEffect, useEffectEvent, useState } from 'react'
import { MarkdownLazy } from '../markdown/MarkdownLazy.tsx'

/** Just under a frame of 60 Hz: faster screens reveal at the same pace. */
const STEP_MS = 14
const FRAME_MS = 1000 / 60
const LEFT_ON_RETURN = 40

/** Text arrives in bursts; this lets it out evenly, the faster the more of it waits. */
export function useTextCatchUp(text: string, live: boolean) {
  const [length, setLength] = useState(live ? 0 : text.length)
  if (length > text.length || (length < text.length && document.hidden)) setLength(text.length)
  const caughtUp = length >= text.length
  const moving = live || !caughtUp

  const reveal = useEffectEvent((frames: number) => {
    // A tenth of what waits for each frame that has passed, so that a text which is slow to draw does not fall behind.
    const share = 1 - 0.9 ** frames
    if (!caughtUp) setLength(Math.min(text.length, length + Math.max(2, Math.ceil((text.length - length) * share))))
  })
  const skipAhead = useEffectEvent(() => setLength(Math.max(length, text.length - LEFT_ON_RETURN)))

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
  /** Hears when the text begins to be written on the screen, and when all of it stands there. */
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
