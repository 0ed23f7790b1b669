import { useEffect, useEffectEvent } from 'react'

/** Calls `onExpire` when `value` has not changed for `ms` milliseconds, unless it is falsy. `ms` may be infinite. */
export function useExpiry(value: unknown, ms: number, onExpire: () => void) {
  const expire = useEffectEvent(onExpire)
  useEffect(() => {
    if (!value || ms === Number.POSITIVE_INFINITY) return
    const timer = setTimeout(() => expire(), ms)
    return () => clearTimeout(timer)
  }, [value, ms])
}
