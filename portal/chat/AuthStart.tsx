import { useEffect, useState } from 'react'
import { Navigate, useParams } from 'react-router'
import { leaveForNext, pendingNext, pendingReturnPath } from '#core/account/returnPath.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { ChatPage } from './ChatPage.tsx'

/** The start page. An external sign-in lands here, so this is where what it interrupted is taken up again. */
export function AuthStart() {
  const [next] = useState(pendingNext)
  useEffect(() => {
    if (next) leaveForNext(next)
  }, [next])
  if (next) return null

  const interrupted = !desktopBridge() && pendingReturnPath()
  return interrupted ? <Navigate to={interrupted} replace /> : <ChatPage />
}

/** A new conversation or a given one. */
export const ChatRoute = () => (useParams().id ? <ChatPage /> : <AuthStart />)
