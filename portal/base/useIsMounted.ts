import { useCallback, useEffect, useRef } from 'react'

/** To ask after an `await`: whoever has left meanwhile must not be taken to another page. */
export function useIsMounted() {
  const mounted = useRef(false)
  useEffect(() => {
    mounted.current = true
    return () => {
      mounted.current = false
    }
  }, [])
  return useCallback(() => mounted.current, [])
}
