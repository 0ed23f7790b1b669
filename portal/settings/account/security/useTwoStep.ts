/*
 * Keeps the state of a two-step change: the open task, the new recovery codes, and whether a
 * request is running or has failed. `turnTo` opens or closes a task, `setUp` fetches the
 * enrollment and opens the setup task with it, and `submit` sends the open task through
 * `carryOut`. A successful submit stores the codes and closes the task.
 */
import { useState } from 'react'
import type { TwoFactorEnrollment } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { orDoneAnyway } from '#kit/actions/orDoneAnyway.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { warnOfDoubt } from '#kit/actions/warnOfDoubt.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'

export type TwoStepTask = ({ kind: 'setup' } & TwoFactorEnrollment) | { kind: 'recovery' | 'disable' }
export type Proof = { code: string; password: string }

/**
 * Compares with `false`, so an answer without `enabled` does not count as off.
 */
const lookWhetherOff = async () => (await apiClient.twoFactor()).enabled === false

/** Answers the recovery codes that hold from now on. `advice` is for those that were made and never arrived. */
async function carryOut({ kind }: TwoStepTask, { code, password }: Proof, advice: string) {
  if (kind === 'disable') return void (await orDoneAnyway(apiClient.twoFactorDisable(password, code), lookWhetherOff))
  const write = kind === 'setup' ? apiClient.twoFactorEnable(code) : apiClient.twoFactorRecovery(code)
  return (await write.catch(warnOfDoubt(advice))).recovery_codes
}

export function useTwoStep() {
  const t = useTexts(securityTexts)
  const { run, dismiss, busy, error } = useAction()
  const [task, setTask] = useState<TwoStepTask>()
  const [codes, setCodes] = useState<string[]>()

  function turnTo(next?: TwoStepTask) {
    // Ignored during a request, so the task cannot be switched while its result is still awaited.
    if (busy) return
    dismiss()
    setTask(next)
  }

  async function submit(proof: Proof) {
    if (!task) return
    // After `disable`, `carryOut` gives undefined, so `setCodes` also clears codes left from an
    // earlier task.
    const worked = await run(() => carryOut(task, proof, t('security.perhaps_renewed')).then(setCodes), {
      refresh: ['two-factor', 'auth-users'],
    })
    // On failure the task stays set, so the user can correct the input and submit again.
    if (worked) setTask(undefined)
  }

  const setUp = () => run(async () => setTask({ kind: 'setup', ...(await apiClient.twoFactorSetup()) }))
  return { task, codes, busy, error, turnTo, setUp, submit, forgetCodes: () => setCodes(undefined) }
}
