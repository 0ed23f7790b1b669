import { useEffect, useState } from 'react'

type Refuge = () => HTMLElement | null | undefined

/** A part that goes while it has the focus hands it back to what opened it or, when that is gone too, to the refuge. */
export function useFocusReturn(findRefuge?: Refuge) {
  const [{ opener, refuge }] = useState({ opener: document.activeElement, refuge: findRefuge })
  useEffect(
    () => () => {
      if (document.activeElement !== document.body) return
      const back = opener?.isConnected && opener !== document.body ? opener : refuge?.()
      if (back instanceof HTMLElement) back.focus({ preventScroll: true })
    },
    [opener, refuge],
  )
}
