import { useEffect, useEffectEvent } from 'react'

/**
 * Calls `onExpire` when `value` has not changed for `ms` milliseconds, unless it is falsy. `ms` may be infinite.
 *
 * `onExpire` may be the setter of the state `value`. It gets a function that removes only the expired value: another
 * one may have replaced it without having been rendered yet.
 */
export function useExpiry<Value>(
  value: Value | undefined,
  ms: number,
  onExpire: (removeExpired: (current: Value | undefined) => Value | undefined) => void,
) {
  const expire = useEffectEvent(onExpire)
  useEffect(() => {
    if (!value || ms === Number.POSITIVE_INFINITY) return
    const timer = setTimeout(() => expire((current) => (current === value ? undefined : current)), ms)
    return () => clearTimeout(timer)
  }, [value, ms])
}
