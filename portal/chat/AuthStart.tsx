import { useEffect, useState } from 'react'
import { Navigate, useParams } from 'react-router'
import { redirectToNextUrl, savedNextUrl, savedReturnPath } from '#core/account/returnPath.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { ChatPage } from './ChatPage.tsx'

/** The start page. An external sign-in lands here, so this is where what it interrupted is taken up again. */
export function AuthStart() {
  const [next] = useState(savedNextUrl)
  useEffect(() => {
    if (next) redirectToNextUrl(next)
  }, [next])
  if (next) return null

  const interrupted = !desktopBridge() && savedReturnPath()
  return interrupted ? <Navigate to={interrupted} replace /> : <ChatPage />
}

/** A new conversation or a given one. */
export const ChatRoute = () => (useParams().id ? <ChatPage /> : <AuthStart />)
