import { useLayoutEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withParameters } from '#base/withParameters.ts'

type Place = { draftId?: string; isNew?: boolean; replace?: boolean }

/** The selected draft and the new mail live in the address, so that a reload or a link restores them. */
export function useMailAddress() {
  const [parameters, setParameters] = useSearchParams()

  // A write may end after the address has changed, or after the page was left, to which it must not lead back.
  const current = useRef<URLSearchParams>(undefined)
  useLayoutEffect(() => {
    current.current = parameters
    return () => {
      current.current = undefined
    }
  }, [parameters])

  function setDraftInUrl({ draftId, isNew, replace }: Place = {}) {
    if (!current.current) return
    const next = withParameters(current.current, { borrador: draftId, nuevo: isNew ? '1' : undefined })
    // The news of a connection ends with the person's first own step; the page's replace what is there.
    if (!replace) next.delete('conexion')
    const stays = String(next) === String(current.current)
    // It counts at once: on a busy computer seconds pass before it is drawn, and `deselect` must not miss it.
    current.current = next
    setParameters(next, { replace: replace || stays })
  }

  function deselect(id: string) {
    if (current.current?.get('borrador') === id) setDraftInUrl({ replace: true })
  }

  /** Of an account that is being changed again, it would say what was. */
  function endConnectionNews() {
    if (!current.current?.has('conexion')) return
    current.current = withParameters(current.current, { conexion: undefined })
    setParameters(current.current, { replace: true })
  }

  return {
    draftId: parameters.get('borrador') || undefined,
    isNew: parameters.has('nuevo'),
    entry: parameters.get('entrada'),
    connection: parameters.get('conexion'),
    setDraftInUrl,
    deselect,
    endConnectionNews,
  }
}

export type MailAddress = ReturnType<typeof useMailAddress>
