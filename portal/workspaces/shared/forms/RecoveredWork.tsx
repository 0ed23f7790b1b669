import { useMemo } from 'react'
import { useStore } from '#base/store.ts'
import { endSentence } from '#base/text.ts'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { discardRecovery, recoveryChanges } from '#kit/unsaved/recovery.ts'

type Recovery<Work> = { id: string; work: Work }

/** A constant for each kind of work. */
export type RecoveryKind<Work> = {
  read: () => Array<Recovery<Work>>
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
  const changes = useStore(recoveryChanges)
  const recoveries = useMemo(kind.read, [kind, changes])
  const resume = async ({ id, work }: Recovery<Work>) => (await onContinue(work)) && discardRecovery(id)
  async function discard({ id, work }: Recovery<Work>) {
    if (busy) return
    await onDrop?.(work)
    discardRecovery(id)
  }

  return recoveries.map((recovery) => (
    <Warning key={recovery.id} role="status">
      {endSentence(kind.describe(recovery.work))}
      <InlineAction onClick={() => resume(recovery)}>{kind.resumeLabel}</InlineAction>
      <InlineAction onClick={() => discard(recovery)}>Descartarlo</InlineAction>
    </Warning>
  ))
}
