import { createContext, use, useEffect, useState } from 'react'
import { isStray } from '#base/typing.ts'
import { PageSkeleton } from './PageSkeleton.tsx'

/** What was scanned on this visit before there was anything to take it. */
export const EarlyCodes = createContext({ codes: [] as string[], typed: '' })

/** The state of a list of codes, which begins with those. */
export function useEarlyCodes() {
  const early = use(EarlyCodes)
  return useState(() => early.codes.splice(0))
}

/** The shape of a page that is on its way. Nobody at a counter waits for it with the scanner, so the codes are kept. */
export function ComingPage() {
  const early = use(EarlyCodes)
  useEffect(() => {
    function gather(event: KeyboardEvent) {
      if (isStray(event)) early.typed += event.key
      if (event.key !== 'Enter' || !early.typed) return
      // It would press the link that has led here.
      event.preventDefault()
      early.codes.push(early.typed)
      early.typed = ''
    }
    document.addEventListener('keydown', gather, true)
    return () => document.removeEventListener('keydown', gather, true)
  }, [early])
  return <PageSkeleton />
}
