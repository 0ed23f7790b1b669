import type { MouseEvent } from 'react'
import { useNavigate } from 'react-router'
import { returnFocusToComposer } from '#conversations/composerBus.ts'

/**
 * The `onClick` of a link to a chat, whose field takes the very next key. By itself the router draws a screen when it
 * finds the time, and the keys until then are lost.
 */
export function useOpenChat(draftId: string, onNavigate?: () => void) {
  const navigate = useNavigate()
  return (click: MouseEvent<HTMLAnchorElement>) => {
    onNavigate?.()
    if (click.ctrlKey || click.metaKey || click.shiftKey || click.altKey) return
    click.preventDefault()
    const { pathname } = click.currentTarget
    void navigate(pathname, { flushSync: true, replace: pathname === location.pathname })
    // One that is open already does not take the focus by itself again.
    returnFocusToComposer(draftId)
  }
}
