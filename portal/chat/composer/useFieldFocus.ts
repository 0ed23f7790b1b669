import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { isFocusLost } from '#base/lostFocus.ts'
import { onComposerFocusRequest } from '#conversations/composerBus.ts'
import { NEW_CHAT } from '#core/drafts.ts'

/**
 * Whether the key enters text or pastes. Space does not count, since it scrolls the page. A dead key begins an accented
 * letter.
 */
function isTextInputKey(event: KeyboardEvent) {
  const key = event.key === 'Dead' ? '´' : event.key
  const isShortcut = (event.ctrlKey || event.metaKey || event.altKey) && !event.getModifierState('AltGraph')
  return isShortcut ? !event.altKey && key.toLowerCase() === 'v' : key.length === 1 && key !== ' '
}

/** Whether no control has the focus. A click on an empty part of the page focuses `main`, which is not a control. */
const hasNoFocusedControl = () => document.activeElement?.matches('body, main')

/** Calls `focusField` for text typed or pasted while nothing has the focus, so that it goes into the message. */
function useFocusOnTyping(active: boolean, focusField: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && hasNoFocusedControl() && isTextInputKey(event)) focusField()
  })
  useEffect(() => {
    if (!active) return
    const listening = new AbortController()
    document.addEventListener('keydown', onKeyDown, listening)
    return () => listening.abort()
  }, [active])
}

type Options = {
  /** Whether the composer is the main control of its screen. */
  takesFocus: boolean
  streaming: boolean
  /** Undefined for the new chat. */
  conversationId: string | null | undefined
}

/** Moves the focus to the field when the user is likely to type there next. */
export function useFieldFocus(focusField: () => void, { takesFocus, streaming, conversationId = NEW_CHAT }: Options) {
  // A layout effect, so that no key press is lost when this field replaces another one.
  useLayoutEffect(() => {
    if (takesFocus) focusField()
  }, [takesFocus])

  // Focus the field after the user has answered a question or plan above the composer, because the focused button
  // disappears.
  useEffect(() => {
    if (takesFocus && streaming && isFocusLost() && getSelection()?.type !== 'Range') focusField()
  }, [streaming])

  useFocusOnTyping(takesFocus, focusField)

  const onFocusRequested = useEffectEvent(focusField)
  useEffect(
    () => (conversationId ? onComposerFocusRequest(conversationId, () => onFocusRequested()) : undefined),
    [conversationId],
  )
}
