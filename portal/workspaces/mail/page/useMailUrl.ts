import { useLayoutEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withParameters } from '#base/withParameters.ts'

type UrlSelection = { draftId?: string; isNew?: boolean; replace?: boolean }

/** The selected draft and the new mail live in the address, so that a reload or a link restores them. */
export function useMailUrl() {
  const [parameters, setParameters] = useSearchParams()

  // A write may end after the address has changed, or after the page was left, to which it must not lead back.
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
    // The news of a connection ends with the person's first own step; the page's replace what is there.
    if (!replace) next.delete('conexion')
    const isSameUrl = String(next) === String(currentParameters.current)
    // It counts at once: on a busy computer seconds pass before it is drawn, and `deselect` must not miss it.
    currentParameters.current = next
    setParameters(next, { replace: replace || isSameUrl })
  }

  function deselect(id: string) {
    if (currentParameters.current?.get('borrador') === id) setDraftInUrl({ replace: true })
  }

  /** Of an account that is being changed again, it would say what was. */
  function clearConnectionResult() {
    if (!currentParameters.current?.has('conexion')) return
    currentParameters.current = withParameters(currentParameters.current, { conexion: undefined })
    setParameters(currentParameters.current, { replace: true })
  }

  return {
    draftId: parameters.get('borrador') || undefined,
    isNew: parameters.has('nuevo'),
    entry: parameters.get('entrada'),
    connection: parameters.get('conexion'),
    setDraftInUrl,
    deselect,
    clearConnectionResult,
  }
}

export type MailUrl = ReturnType<typeof useMailUrl>
