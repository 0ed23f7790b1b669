import { useEffect, useState } from 'react'

/** A part that goes while it has the focus hands it back to what opened it. */
export function useFocusReturn() {
  const [opener] = useState(document.activeElement)
  useEffect(
    () => () => {
      if (document.activeElement === document.body && opener instanceof HTMLElement)
        opener.focus({ preventScroll: true })
    },
    [opener],
  )
}
