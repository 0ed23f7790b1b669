import { useLayoutEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withChangedParameters } from '#base/withChangedParameters.ts'

type UrlSelection = { draftId?: string; isNew?: boolean; replace?: boolean }

/**
 * Keeps in the URL which draft is selected, or that a new mail is being written, so that reloads and links restore it.
 */
export function useMailUrl() {
  const [parameters, setParameters] = useSearchParams()

  // The latest URL parameters, because a request may finish after the URL has changed. Undefined after the user has
  // left the page, so that a late response cannot navigate back to it.
  const currentParameters = useRef<URLSearchParams>(undefined)
  useLayoutEffect(() => {
    currentParameters.current = parameters
    return () => {
      currentParameters.current = undefined
    }
  }, [parameters])

  function setDraftInUrl({ draftId, isNew, replace }: UrlSelection = {}) {
    if (!currentParameters.current) return
    const next = withChangedParameters(currentParameters.current, { borrador: draftId, nuevo: isNew ? '1' : undefined })
    // Hide the result of connecting an account as soon as the user opens or writes another mail. Automatic changes of
    // the URL (`replace`) keep it.
    if (!replace) next.delete('conexion')
    const isSameUrl = String(next) === String(currentParameters.current)
    // Update the ref immediately. On a busy computer, the new URL may be rendered seconds later, and `deselect` would
    // still use the old one.
    currentParameters.current = next
    setParameters(next, { replace: replace || isSameUrl })
  }

  function deselect(id: string) {
    if (currentParameters.current?.get('borrador') === id) setDraftInUrl({ replace: true })
  }

  /** Hides the result of connecting an account, because the user is changing an account again. */
  function clearConnectionResult() {
    if (!currentParameters.current?.has('conexion')) return
    currentParameters.current = withChangedParameters(currentParameters.current, { conexion: undefined })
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
