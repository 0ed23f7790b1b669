import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { localStore } from '#base/storage.ts'
import { emptyChatRuntime } from '#conversations/emptyChatRuntime.ts'
import { SESSION_HINT_KEY } from '#core/sessionHint.ts'
import { closeFromBar, closeMobileNav, closeSettings } from '#kit/navStore.ts'
import { type Departure, departureStore } from '#kit/topbar/departure.ts'
import { getLanguage } from '#locale/language.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { textsIn } from '#locale/translate.ts'
import { FrameSkeleton } from './FrameSkeleton.tsx'
import { forgetLastCompany, forgetLastUser } from './lastUser.ts'

function destinationOf(departure: Departure): string {
  if (departure.of === 'company') return '/'
  return departure.of === 'session' && departure.setupRequired ? '/setup' : '/login'
}

/** For the sign-in page, which has no room for more texts. */
function reasonOf(departure: Departure) {
  if (departure.of !== 'session' || !departure.open) return undefined
  return textsIn(getLanguage(), sessionTexts)(departure.typed ? 'session.ended_typed' : 'session.ended')
}

const finish = () => departureStore.set(null)

/** Stands in the frame's place while what belonged to the user, or to the company, is cleared away. */
export function Leaving({ departure }: { departure: Departure }) {
  const [cache, navigate] = [useQueryClient(), useNavigate()]
  const destination = destinationOf(departure)
  const arrived = useLocation().pathname === destination

  // Only now have the screens that went put aside what was typed.
  useEffect(() => {
    void navigate(destination, { replace: true, state: { reason: reasonOf(departure) } })
  }, [navigate, destination, departure])

  useEffect(() => {
    cache.clear()
    closeSettings()
    closeMobileNav()
    closeFromBar()
    if (departure.of !== 'session') emptyChatRuntime(departure)
    if (departure.of === 'company') forgetLastCompany()
    else localStore.remove(SESSION_HINT_KEY)
    if (departure.of === 'user') forgetLastUser()
    return finish
  }, [cache, departure])

  useEffect(() => {
    if (arrived) finish()
  }, [arrived])

  return <FrameSkeleton />
}
