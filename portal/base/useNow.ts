import { useEffect, useState } from 'react'

/** The current time in milliseconds, updated every second (or `everyMs`) while `ticking`. */
export function useNow(ticking = true, everyMs = 1000) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!ticking) return
    const timer = setInterval(() => setNow(Date.now()), everyMs)
    return () => clearInterval(timer)
  }, [ticking, everyMs])
  return now
}
