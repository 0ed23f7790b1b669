import { useEffect, useState } from 'react'
import { asRecord, asText, isRecord, parseJson } from '#base/values.ts'

const STEP_MS = 1200

export type ReconcileProgress = { stage: string; conciliador: string }

/** Returns the server's latest progress notification, and the latest one that applies to this run. */
export function useProgressNotifications(reconciler?: string | null) {
  const [notices, setNotices] = useState<{ latest?: ReconcileProgress; ofThisRun?: ReconcileProgress }>({})
  useEffect(() => {
    function handleEvent(event: Event) {
      const message = parseJson(asText(asRecord((event as CustomEvent).detail).mensaje))
      if (!isRecord(message)) return
      const latest = { stage: asText(message.stage), conciliador: asText(message.conciliador) }
      const applies = !latest.conciliador || !reconciler || latest.conciliador === reconciler
      setNotices(({ ofThisRun }) => ({ latest, ofThisRun: applies ? latest : ofThisRun }))
    }
    addEventListener('brivok:reconcile', handleEvent)
    return () => removeEventListener('brivok:reconcile', handleEvent)
  }, [reconciler])
  return notices
}

function stepIndexForStage(stage: string, lastStep: number) {
  if (stage === 'done' || stage === 'error') return lastStep
  if (stage === 'read') return 2
  return stage === 'match' ? 3 : 0
}

/** Controls which step is visible. A progress notification about this run stops the replay and shows its step. */
export function useWalkthroughReplay(lastStep: number, progress?: ReconcileProgress) {
  const [{ step, playing }, setReplay] = useState({ step: 0, playing: false })

  useEffect(() => {
    if (progress) setReplay({ step: stepIndexForStage(progress.stage, lastStep), playing: false })
  }, [progress, lastStep])

  useEffect(() => {
    if (!playing) return
    const timer = setInterval(
      () => setReplay((now) => (now.step < lastStep ? { ...now, step: now.step + 1 } : { ...now, playing: false })),
      STEP_MS,
    )
    return () => clearInterval(timer)
  }, [playing, lastStep])

  return {
    current: Math.min(step, lastStep),
    playing,
    show: (chosen: number) => setReplay({ step: chosen, playing: false }),
    toggle: () => setReplay({ step, playing: !playing }),
  }
}
