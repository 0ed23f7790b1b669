import { useMemo } from 'react'
import { useStore } from '#base/store.ts'
import { endSentence } from '#base/text.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { WayOut } from '#kit/actions/WayOut.tsx'
import { forgetInterrupted, interruptedStore } from '#kit/unsaved/interrupted.ts'

type Kept<Work> = { id: string; work: Work }

/** A constant for each kind of work. */
export type InterruptedKind<Work> = {
  read: () => Array<Kept<Work>>
  /** "Quedó un correo sin guardar para ana@a.test" */
  tell: (work: Work) => string
  resumeLabel: string
}

type Props<Work> = {
  kind: InterruptedKind<Work>
  onContinue: (work: Work) => Promise<boolean>
  /** For what the server holds of it. */
  onDrop?: (work: Work) => unknown
  /** Nothing can be dropped meanwhile. */
  busy?: boolean
}

/** Offers what an interruption has left unsaved. */
export function InterruptedWork<Work>({ kind, onContinue, onDrop, busy }: Props<Work>) {
  const reading = useStore(interruptedStore)
  const kept = useMemo(kind.read, [kind, reading])
  const resume = async ({ id, work }: Kept<Work>) => (await onContinue(work)) && forgetInterrupted(id)
  async function drop({ id, work }: Kept<Work>) {
    if (busy) return
    await onDrop?.(work)
    forgetInterrupted(id)
  }

  return kept.map((one) => (
    <Warning key={one.id} role="status">
      {endSentence(kind.tell(one.work))}
      <WayOut onClick={() => resume(one)}>{kind.resumeLabel}</WayOut>
      <WayOut onClick={() => drop(one)}>Descartarlo</WayOut>
    </Warning>
  ))
}
