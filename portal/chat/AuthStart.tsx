import { useEffect, useState } from 'react'
import { Navigate, useParams } from 'react-router'
import { loadNextUrl, pendingReturnPath, redirectToNextUrl } from '#core/account/returnPath.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { ChatPage } from './ChatPage.tsx'

/**
 * The start page. Visitors who signed in with Google or Microsoft return here, and are sent on to the page that asked
 * them to sign in.
 */
export function AuthStart() {
  const [next] = useState(loadNextUrl)
  useEffect(() => {
    if (next) redirectToNextUrl(next)
  }, [next])
  if (next) return null

  const interrupted = !desktopBridge() && pendingReturnPath()
  return interrupted ? <Navigate to={interrupted} replace /> : <ChatPage />
}

/** The chat's route: the conversation if the URL has an id, otherwise the start page. */
export const ChatRoute = () => (useParams().id ? <ChatPage /> : <AuthStart />)
