import { useCallback, useEffect, useRef } from 'react'

/** Returns a function to call after an `await`: a user who has left the screen must not be taken to another page. */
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
