import { useEffect, useState } from 'react'

/** The time in milliseconds, read again every second while it is `ticking`. */
export function useNow(ticking = true) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!ticking) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [ticking])
  return now
}
