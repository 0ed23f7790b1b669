import { useEffect, useEffectEvent } from 'react'

/** Calls `end` once the same `value` has stood for `ms`, which may be infinite. A falsy one is nothing to end. */
export function useExpiry(value: unknown, ms: number, end: () => void) {
  const expire = useEffectEvent(end)
  useEffect(() => {
    if (!value || ms === Number.POSITIVE_INFINITY) return
    const timer = setTimeout(() => expire(), ms)
    return () => clearTimeout(timer)
  }, [value, ms])
}
