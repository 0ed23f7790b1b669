import type { MouseEvent } from 'react'
import { useNavigate } from 'react-router'
import { returnFocusToComposer } from '#conversations/composerBus.ts'

/**
 * Returns the `onClick` of a link to a chat. Renders the chat immediately, because keys that the user types before that
 * would be lost.
 */
export function useOpenChat(draftId: string, onNavigate?: () => void) {
  const navigate = useNavigate()
  return (click: MouseEvent<HTMLAnchorElement>) => {
    onNavigate?.()
    if (click.ctrlKey || click.metaKey || click.shiftKey || click.altKey) return
    click.preventDefault()
    const { pathname } = click.currentTarget
    void navigate(pathname, { flushSync: true, replace: pathname === location.pathname })
    // A chat that was already open does not remount, so it would not take the focus.
    returnFocusToComposer(draftId)
  }
}
