import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { isFocusLost } from '#base/lostFocus.ts'
import { onComposerFocus } from '#conversations/composerBus.ts'
import { NEW_CHAT } from '#core/drafts.ts'

/** Spaces stay with the page, which they scroll. A dead key begins an accented letter. */
function entersText(event: KeyboardEvent) {
  const key = event.key === 'Dead' ? '´' : event.key
  const isShortcut = (event.ctrlKey || event.metaKey || event.altKey) && !event.getModifierState('AltGraph')
  return isShortcut ? !event.altKey && key.toLowerCase() === 'v' : key.length === 1 && key !== ' '
}

/** A click beside all controls leaves the focus on the frame's `main`. */
const isFocusFree = () => document.activeElement?.matches('body, main')

/** What is typed or pasted while nothing has the focus is meant for the message: `lead` takes the focus there first. */
function useStrayKeys(active: boolean, focusField: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && isFocusFree() && entersText(event)) focusField()
  })
  useEffect(() => {
    if (!active) return
    const listening = new AbortController()
    document.addEventListener('keydown', onKeyDown, listening)
    return () => listening.abort()
  }, [active])
}

type Options = {
  /** The screen is there for this composer. */
  takesFocus: boolean
  streaming: boolean
  /** Absent for the new chat. */
  conversationId: string | null | undefined
}

/** When the field takes the focus without a click of the user's in it. */
export function useFieldFocus(offerFocus: () => void, { takesFocus, streaming, conversationId = NEW_CHAT }: Options) {
  // In the moment in which it takes another field's place, so that no key falls between them.
  useLayoutEffect(() => {
    if (takesFocus) offerFocus()
  }, [takesFocus])

  // The question or the plan that was just answered has left the screen, and the keyboard's place with it.
  useEffect(() => {
    if (takesFocus && streaming && isFocusLost() && getSelection()?.type !== 'Range') offerFocus()
  }, [streaming])

  useStrayKeys(takesFocus, offerFocus)

  const takeBack = useEffectEvent(offerFocus)
  useEffect(() => (conversationId ? onComposerFocus(conversationId, () => takeBack()) : undefined), [conversationId])
}
