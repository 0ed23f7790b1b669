import { useState } from 'react'
import type { TwoFactorEnrollment } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'

export type TwoStepTask = ({ kind: 'setup' } & TwoFactorEnrollment) | { kind: 'recovery' | 'disable' }
export type TwoStepProof = { code: string; password: string }

/** Returns the new recovery codes, or undefined after disabling two-step verification. */
async function submitTask({ kind }: TwoStepTask, { code, password }: TwoStepProof) {
  if (kind === 'disable') return void (await apiClient.twoFactorDisable(password, code))
  const write = kind === 'setup' ? apiClient.twoFactorEnable(code) : apiClient.twoFactorRecovery(code)
  return (await write).recovery_codes
}

/**
 * Sets up and disables two-step verification, and renews the recovery codes. `switchTask` opens the form of a task.
 * Without a task, it closes the form.
 */
export function useTwoStepVerification() {
  const t = useTexts(securityTexts)
  const { run, dismiss, busy, error } = useAction()
  const [task, setTask] = useState<TwoStepTask>()
  const [codes, setCodes] = useState<string[]>()

  function switchTask(next?: TwoStepTask) {
    if (busy) return
    dismiss()
    setTask(next)
  }

  async function submit(proof: TwoStepProof) {
    if (!task) return
    const worked = await run(() => submitTask(task, proof).then(setCodes), {
      refresh: ['two-factor', 'auth-users'],
      // If the response was lost, there may be new codes that the user never saw.
      advice: task.kind === 'disable' ? undefined : t('security.perhaps_renewed'),
      safeToRepeat: true,
    })
    if (worked) setTask(undefined)
  }

  const startSetup = () =>
    run(async () => setTask({ kind: 'setup', ...(await apiClient.twoFactorSetup()) }), { safeToRepeat: true })
  return {
    task,
    codes,
    busy,
    error,
    switchTask,
    startSetup,
    submit,
    forgetCodes: () => setCodes(undefined),
  }
}
