import { useEffect, useState } from 'react'

/** The time in milliseconds, read again every second (or `everyMs`) while it is `ticking`. */
export function useNow(ticking = true, everyMs = 1000) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!ticking) return
    const timer = setInterval(() => setNow(Date.now()), everyMs)
    return () => clearInterval(timer)
  }, [ticking, everyMs])
  return now
}
