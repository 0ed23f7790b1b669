import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { localStore } from '#base/storage.ts'
import { resetChatRuntime } from '#conversations/resetChatRuntime.ts'
import { SESSION_HINT_KEY } from '#core/sessionHint.ts'
import { closeMobileNav, closeSettings, closeTopBarDialog } from '#kit/navStore.ts'
import { type SessionEnd, sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { getLanguage } from '#locale/language.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { textsIn } from '#locale/translate.ts'
import { FrameSkeleton } from './FrameSkeleton.tsx'
import { forgetLastCompany, forgetLastUser } from './lastUser.ts'

function nextPageAfter(sessionEnd: SessionEnd): string {
  if (sessionEnd.kind === 'company') return '/'
  return sessionEnd.kind === 'session' && sessionEnd.setupRequired ? '/setup' : '/login'
}

/**
 * Tells the sign-in page where the unsaved text is. The page receives the message as text, because further texts would
 * enlarge its download.
 */
const signInMessageFor = (sessionEnd: SessionEnd) =>
  sessionEnd.kind === 'session' && sessionEnd.textKept
    ? textsIn(getLanguage(), sessionTexts)('session.ended_typed')
    : undefined

const finishSessionEnd = () => sessionEndStore.set(null)

/** Replaces the frame while the data of the previous user or company is cleared. */
export function SessionEndHandler({ sessionEnd }: { sessionEnd: SessionEnd }) {
  const [cache, navigate] = [useQueryClient(), useNavigate()]
  const destination = nextPageAfter(sessionEnd)
  const arrived = useLocation().pathname === destination

  // Navigate only now that the screens have unmounted. Before that, it is unknown whether they have kept unsaved text,
  // which the message mentions.
  useEffect(() => {
    void navigate(destination, { replace: true, state: { reason: signInMessageFor(sessionEnd) } })
  }, [navigate, destination, sessionEnd])

  useEffect(() => {
    cache.clear()
    closeSettings()
    closeMobileNav()
    closeTopBarDialog()
    if (sessionEnd.kind !== 'session') resetChatRuntime(sessionEnd)
    if (sessionEnd.kind === 'company') forgetLastCompany()
    else localStore.remove(SESSION_HINT_KEY)
    if (sessionEnd.kind === 'user') forgetLastUser()
    return finishSessionEnd
  }, [cache, sessionEnd])

  useEffect(() => {
    if (arrived) finishSessionEnd()
  }, [arrived])

  return <FrameSkeleton />
}
