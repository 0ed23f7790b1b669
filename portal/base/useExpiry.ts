import { useEffect, useEffectEvent } from 'react'

/**
 * Calls `onExpire` when `value` has stayed the same for `ms` milliseconds. Does nothing while `value` is empty or `ms`
 * is infinite.
 *
 * To clear a state after that time, pass its setter as `onExpire`. The setter keeps a newer value that is not rendered
 * yet.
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
