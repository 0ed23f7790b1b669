import { useMemo } from 'react'
import { useStore } from '#base/store.ts'
import { endSentence } from '#base/text.ts'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { discardRecovery, recoveryChanges } from '#kit/unsaved/recovery.ts'

type Kept<Work> = { id: string; work: Work }

/** A constant for each kind of work. */
export type RecoveryKind<Work> = {
  read: () => Array<Kept<Work>>
  /** "Quedó un correo sin guardar para ana@a.test" */
  describe: (work: Work) => string
  resumeLabel: string
}

type Props<Work> = {
  kind: RecoveryKind<Work>
  onContinue: (work: Work) => Promise<boolean>
  /** For what the server holds of it. */
  onDrop?: (work: Work) => unknown
  /** Nothing can be dropped meanwhile. */
  busy?: boolean
}

/** Offers what an interruption has left unsaved. */
export function RecoveredWork<Work>({ kind, onContinue, onDrop, busy }: Props<Work>) {
  const reading = useStore(recoveryChanges)
  const kept = useMemo(kind.read, [kind, reading])
  const resume = async ({ id, work }: Kept<Work>) => (await onContinue(work)) && discardRecovery(id)
  async function drop({ id, work }: Kept<Work>) {
    if (busy) return
    await onDrop?.(work)
    discardRecovery(id)
  }

  return kept.map((one) => (
    <Warning key={one.id} role="status">
      {endSentence(kind.describe(one.work))}
      <InlineAction onClick={() => resume(one)}>{kind.resumeLabel}</InlineAction>
      <InlineAction onClick={() => drop(one)}>Descartarlo</InlineAction>
    </Warning>
  ))
}
