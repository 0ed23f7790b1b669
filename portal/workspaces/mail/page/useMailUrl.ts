import { useLayoutEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withParameters } from '#base/withParameters.ts'

type UrlSelection = { draftId?: string; isNew?: boolean; replace?: boolean }

/** Keeps the selected draft or a new mail in the URL, so that reloads and links restore it. */
export function useMailUrl() {
  const [parameters, setParameters] = useSearchParams()

  // The newest parameters, because a request may finish after the URL has changed. Undefined once the page is left, so
  // that a late response cannot navigate back to it.
  const currentParameters = useRef<URLSearchParams>(undefined)
  useLayoutEffect(() => {
    currentParameters.current = parameters
    return () => {
      currentParameters.current = undefined
    }
  }, [parameters])

  function setDraftInUrl({ draftId, isNew, replace }: UrlSelection = {}) {
    if (!currentParameters.current) return
    const next = withParameters(currentParameters.current, { borrador: draftId, nuevo: isNew ? '1' : undefined })
    // Hide the result of connecting an account at the user's next step. Automatic steps (`replace`) keep it.
    if (!replace) next.delete('conexion')
    const isSameUrl = String(next) === String(currentParameters.current)
    // Update the ref immediately. On a busy computer, the new URL may be rendered seconds later, and `deselect` would
    // miss it.
    currentParameters.current = next
    setParameters(next, { replace: replace || isSameUrl })
  }

  function deselect(id: string) {
    if (currentParameters.current?.get('borrador') === id) setDraftInUrl({ replace: true })
  }

  /** Hides the result of connecting an account, which is outdated once the user changes an account again. */
  function clearConnectionResult() {
    if (!currentParameters.current?.has('conexion')) return
    currentParameters.current = withParameters(currentParameters.current, { conexion: undefined })
    setParameters(currentParameters.current, { replace: true })
  }

  return {
    draftId: parameters.get('borrador') || undefined,
    isNew: parameters.has('nuevo'),
    inboxHookId: parameters.get('entrada'),
    connectionResult: parameters.get('conexion'),
    setDraftInUrl,
    deselect,
    clearConnectionResult,
  }
}

export type MailUrl = ReturnType<typeof useMailUrl>
