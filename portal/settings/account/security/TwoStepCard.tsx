/*
 * Shows whether two-step verification is on and lets the user turn it on or off, or renew the
 * recovery codes. `TwoStepCard` loads the status and holds the flow from `useTwoStepVerification`,
 * then hands both to `TwoStepControls`. The controls show either buttons that pick a task or the
 * form for the picked task. Task, error and new codes live in the flow, above `ScreenState`, so
 * they are kept even when the controls give way to a loading or failure state.
 */
import { useQuery } from '@tanstack/react-query'
import type { TwoStepStatus } from '#core/api/accountRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { AlertCircleIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { twoStepTexts } from '#locale/texts/twoStep.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneNote } from '../../parts/PaneNote.tsx'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { twoStepQuery } from '../accountQueries.ts'
import { RecoveryCodes } from './RecoveryCodes.tsx'
import { TwoStepForm } from './TwoStepForm.tsx'
import { useTwoStepVerification } from './useTwoStepVerification.ts'

function TwoStepControls({ status, flow }: { status: TwoStepStatus; flow: ReturnType<typeof useTwoStepVerification> }) {
  const t = useTexts(securityTexts)
  const { task, busy, error, switchTask } = flow
  const enabled = status.enabled === true
  // Hide the form if its change has already been made. The server may have made the change although its response was
  // lost.
  const isOpen = task && (task.kind === 'setup') !== enabled
  // Setup only makes sense while two-step is off, the other tasks only while it is on. If
  // `disable` went through but its response was lost, the reloaded status gives `enabled = false`,
  // so `false !== false` closes the form although `task` is still set.
  if (isOpen)
    return <TwoStepForm task={task} busy={busy} error={error} onSubmit={flow.submit} onCancel={() => switchTask()} />

  // Form and buttons show the same `error` of the flow, so a message is not lost when the form is
  // hidden by a new status.
  return (
    <>
      {enabled ? (
        <>
          <p className="text-compact text-muted">{t('security.codes_left', { n: status.recovery_left })}</p>
          <div className="flex flex-wrap gap-2">
            <Button onClick={() => switchTask({ kind: 'recovery' })}>{t('security.renew')}</Button>
            <Button variant="danger" onClick={() => switchTask({ kind: 'disable' })}>
              {t('security.turn_off')}
            </Button>
          </div>
        </>
      ) : (
        <Button variant="dark" aria-disabled={busy} onClick={flow.startSetup} className="self-start">
          {t('security.set_up')}
        </Button>
      )}
      <ActionLine error={error} />
    </>
  )
}

export function TwoStepCard() {
  const t = useTexts(securityTexts, twoStepTexts)
  const status = useQuery(twoStepQuery)
  const flow = useTwoStepVerification()
  // After a failed refetch, the query still holds its old data but `isSuccess` is false. Reading
  // `status.data` directly would keep showing the "on" pill beside the load error.
  const loadedStatus = status.isSuccess ? status.data : undefined
  const enabled = loadedStatus?.enabled === true

  return (
    <PaneCard
      mark={<ShieldCheckIcon />}
      title={
        <span className="flex flex-wrap items-center gap-x-2">
          {t('twostep.title')} {enabled && <Pill tone="accent">{t('security.on')}</Pill>}
        </span>
      }
      description={t('security.about')}
    >
      {loadedStatus?.org_required === true && !enabled && (
        <PaneNote icon={AlertCircleIcon} tone="warn">
          {t('security.required')}
        </PaneNote>
      )}
      {/* Outside `ScreenState`: a failed refetch of the status must not hide codes that are shown only once. */}
      {flow.codes && <RecoveryCodes key={flow.codes.join()} codes={flow.codes} onSaved={flow.forgetCodes} />}
      <ScreenState query={status} loading={<PaneRowsSkeleton rows={1} />} className={SMALL_STATE}>
        {(data) => <TwoStepControls status={data} flow={flow} />}
      </ScreenState>
    </PaneCard>
  )
}
