import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { localStore } from '#base/storage.ts'
import { resetChat } from '#conversations/resetChat.ts'
import { SESSION_HINT_KEY } from '#core/sessionHint.ts'
import { closeMobileNav, closeSettings, closeTopBarDialog } from '#kit/navStore.ts'
import { type SessionEnd, sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { getLanguage } from '#locale/language.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { textsIn } from '#locale/translate.ts'
import { FrameSkeleton } from './FrameSkeleton.tsx'
import { forgetLastCompany, forgetLastUser, keepChatForLastUser } from './lastUser.ts'

function getPageAfterSessionEnd(sessionEnd: SessionEnd): string {
  if (sessionEnd.kind === 'company') return '/'
  return sessionEnd.kind === 'session' && sessionEnd.setupRequired ? '/setup' : '/login'
}

/**
 * Returns a message for the sign-in page that tells the user where to find the unsaved text. The message is translated
 * here, so that the sign-in page does not have to download these texts.
 */
const getSignInPageMessage = (sessionEnd: SessionEnd) =>
  sessionEnd.kind === 'session' && sessionEnd.textKept
    ? textsIn(getLanguage(), sessionTexts)('session.ended_typed')
    : undefined

const clearSessionEnd = () => sessionEndStore.set(null)

/** Replaces the frame while the data of the previous user or company is cleared. */
export function SessionEndHandler({ sessionEnd }: { sessionEnd: SessionEnd }) {
  const [cache, navigate] = [useQueryClient(), useNavigate()]
  const destination = getPageAfterSessionEnd(sessionEnd)
  const arrived = useLocation().pathname === destination

  // Navigate only now, after the screens have unmounted. While unmounting they store unsaved text, which the sign-in
  // page must mention.
  useEffect(() => {
    void navigate(destination, { replace: true, state: { reason: getSignInPageMessage(sessionEnd) } })
  }, [navigate, destination, sessionEnd])

  useEffect(() => {
    cache.clear()
    closeSettings()
    closeMobileNav()
    closeTopBarDialog()
    if (sessionEnd.kind === 'session') keepChatForLastUser()
    else resetChat(sessionEnd)
    if (sessionEnd.kind === 'company') forgetLastCompany()
    else localStore.remove(SESSION_HINT_KEY)
    if (sessionEnd.kind === 'user') void forgetLastUser()
    return clearSessionEnd
  }, [cache, sessionEnd])

  useEffect(() => {
    if (arrived) clearSessionEnd()
  }, [arrived])

  return <FrameSkeleton />
}
