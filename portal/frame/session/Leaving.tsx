import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { Navigate, useLocation } from 'react-router'
import { localStore } from '#base/storage.ts'
import { emptyChatRuntime } from '#conversations/emptyChatRuntime.ts'
import { SESSION_HINT_KEY } from '#core/sessionHint.ts'
import { closeMobileNav, closeSettings } from '#kit/navStore.ts'
import { type Departure, departureStore } from '#kit/topbar/departure.ts'
import { FrameSkeleton } from './FrameSkeleton.tsx'
import { forgetLastCompany, forgetLastUser } from './lastUser.ts'

function destinationOf(departure: Departure): string {
  if (departure.of === 'company') return '/'
  return departure.of === 'session' && departure.setupRequired ? '/setup' : '/login'
}

const finish = () => departureStore.set(null)

/** Stands in the frame's place while what belonged to the user, or to the company, is cleared away. */
export function Leaving({ departure }: { departure: Departure }) {
  const cache = useQueryClient()
  const destination = destinationOf(departure)
  const arrived = useLocation().pathname === destination

  useEffect(() => {
    cache.clear()
    closeSettings()
    closeMobileNav()
    if (departure.of !== 'session') emptyChatRuntime(departure)
    if (departure.of === 'company') forgetLastCompany()
    else localStore.remove(SESSION_HINT_KEY)
    if (departure.of === 'user') forgetLastUser()
    return finish
  }, [cache, departure])

  useEffect(() => {
    if (arrived) finish()
  }, [arrived])

  return (
    <>
      <FrameSkeleton />
      <Navigate to={destination} replace />
    </>
  )
}
