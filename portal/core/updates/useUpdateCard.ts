import { useEffect, useState } from 'react'
import { useLanguage } from '#locale/language.ts'
import type { DesktopBridge, UpdateState } from '../desktopBridge.ts'
import { type LatestNovedad, latestNovedad } from './latestNovedad.ts'

export type UpdateCardProps = { state: UpdateState; updates: DesktopBridge['updates'] }

function useLatestNovedad(wanted: boolean) {
  const language = useLanguage()
  const [note, setNote] = useState<LatestNovedad>()
  useEffect(() => {
    if (!wanted) return
    let current = true
    latestNovedad(language).then(
      (latest) => current && setNote(latest),
      () => {},
    )
    return () => {
      current = false
    }
  }, [wanted, language])
  return note
}

export function useUpdateCard({ state: { phase, afterUpdate }, updates }: UpdateCardProps) {
  const [busy, setBusy] = useState(false)
  const [stepFailed, setStepFailed] = useState(false)
  const [notesOpen, setNotesOpen] = useState(false)
  const [collapsed, setCollapsed] = useState(false)
  const note = useLatestNovedad(afterUpdate)

  const stage = `${phase} ${afterUpdate}`
  const [previousStage, setPreviousStage] = useState(stage)
  if (stage !== previousStage) {
    setPreviousStage(stage)
    setStepFailed(false)
    setCollapsed(false)
  }

  async function run(step: 'check' | 'install' | 'dismiss' | 'acknowledge') {
    setBusy(true)
    setStepFailed(false)
    try {
      await updates[step]()
    } catch {
      setStepFailed(true)
      // Show the whole card, because the minimized one has no room for the error.
      setCollapsed(false)
    } finally {
      setBusy(false)
    }
  }

  return {
    busy,
    stepFailed,
    notesOpen,
    note: notesOpen ? note : undefined,
    asPill: collapsed && phase !== 'installing' && !afterUpdate,
    run,
    openNotes: () => setNotesOpen(true),
    expand: () => setCollapsed(false),
    close() {
      setNotesOpen(false)
      setCollapsed(true)
      void run(afterUpdate ? 'acknowledge' : 'dismiss')
    },
  }
}
