import { useMemo } from 'react'
import { useStore } from '#base/store.ts'
import { addFullStop } from '#base/text.ts'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { discardRecovery, recoveryChanges } from '#kit/unsaved/recovery.ts'

type Recovery<Work> = { id: string; work: Work }

/** A kind of recovered work, such as mails. Define it as a constant outside components. */
export type RecoveryKind<Work> = {
  read: () => Array<Recovery<Work>>
  /** Returns a sentence such as "Quedó un correo sin guardar para ana@a.test". */
  describe: (work: Work) => string
  resumeLabel: string
}

type Props<Work> = {
  kind: RecoveryKind<Work>
  onContinue: (work: Work) => Promise<boolean>
}

/** Offers to continue or discard unsaved work that was recovered after a reload, a crash or a lost session. */
export function RecoveredWork<Work>({ kind, onContinue }: Props<Work>) {
  const changes = useStore(recoveryChanges)
  const recoveries = useMemo(kind.read, [kind, changes])
  const resume = async ({ id, work }: Recovery<Work>) => (await onContinue(work)) && discardRecovery(id)

  return recoveries.map((recovery) => (
    <Warning key={recovery.id} role="status">
      {addFullStop(kind.describe(recovery.work))}
      <InlineAction onClick={() => resume(recovery)}>{kind.resumeLabel}</InlineAction>
      <InlineAction onClick={() => discardRecovery(recovery.id)}>Descartarlo</InlineAction>
    </Warning>
  ))
}
