import { useEffect, useState } from 'react'
import { Navigate, useParams } from 'react-router'
import { pendingReturnPath, redirectToNextUrl, savedNextUrl } from '#core/account/returnPath.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { ChatPage } from './ChatPage.tsx'

/**
 * The start page. An external sign-in also ends here. The user is then redirected to the page on which the sign-in was
 * started.
 */
export function AuthStart() {
  const [next] = useState(savedNextUrl)
  useEffect(() => {
    if (next) redirectToNextUrl(next)
  }, [next])
  if (next) return null

  const interrupted = !desktopBridge() && pendingReturnPath()
  return interrupted ? <Navigate to={interrupted} replace /> : <ChatPage />
}

/** The chat's route: the conversation if the URL has an id, otherwise the start page. */
export const ChatRoute = () => (useParams().id ? <ChatPage /> : <AuthStart />)
