/*
 * Shows the form for one two-step task and passes the typed code and password to `onSubmit`. The
 * kind of task decides what is shown: setup puts the QR code and key above the code field,
 * disabling also asks for the current password, and renewing needs only the code. The typed text
 * is local state, so it stays after a failed attempt and is gone once the form is closed. Sending,
 * busy state and errors belong to the caller.
 */
import { useState } from 'react'
import type { TwoFactorEnrollment } from '#core/api/accountRecords.ts'
import { safeImageSource } from '#core/safeUrls.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { accountTexts } from '#locale/texts/account.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'
import { focusAndScrollTo } from './focusAndScrollTo.ts'
import type { TwoStepProof, TwoStepTask } from './useTwoStepVerification.ts'

/**
 * Has one entry for each `kind` of `TwoStepTask`. `as const` keeps the literal text keys, which
 * `t` can then check by type.
 */
const SUBMIT_LABELS = { setup: 'security.confirm', recovery: 'security.renew', disable: 'security.turn_off' } as const

/**
 * The `ref` is a function defined outside the component, so React calls it when the steps appear
 * and not on every render. An inline function would pull the focus out of the code field at each
 * keystroke. Because the steps take the focus first, the code field has no `autoFocus` during
 * setup.
 */
function SetupSteps({ qr, secret }: TwoFactorEnrollment) {
  const t = useTexts(securityTexts)
  return (
    <div ref={focusAndScrollTo} tabIndex={-1} className="flex flex-col gap-3.5 outline-none">
      <p>{t('security.scan')}</p>
      {/* QR scanners need dark squares on white, so the background is white in dark themes too. */}
      <img
        src={safeImageSource(qr)}
        alt={t('security.qr')}
        width={200}
        height={200}
        className="self-center rounded-control border bg-white"
      />
      <p className="text-muted text-note">
        {t('security.key')} <code className="wrap-anywhere block select-all font-mono text-ink">{secret}</code>
      </p>
      <p>{t('security.type_code')}</p>
    </div>
  )
}

type Props = {
  task: TwoStepTask
  busy: boolean
  error?: string
  onSubmit: (proof: TwoStepProof) => void
  onCancel: () => void
}

export function TwoStepForm({ task, busy, error, onSubmit, onCancel }: Props) {
  const t = useTexts(accountTexts, commonTexts, securityTexts)
  // Kept as text, because a number would drop leading zeros: `012345` would become `12345`.
  const [code, setCode] = useState('')
  const [password, setPassword] = useState('')
  const disabling = task.kind === 'disable'
  return (
    <form
      className="flex flex-col gap-3.5 text-compact"
      onSubmit={(event) => {
        // Without this, the browser would submit the form itself and reload the page.
        event.preventDefault()
        // `password` is still an empty string unless the task is `disable`, the only one that
        // shows its field. The `required` fields keep the browser from getting here while a
        // visible one is empty.
        onSubmit({ code, password })
      }}
    >
      {task.kind === 'setup' && <SetupSteps {...task} />}
      {disabling && (
        <Field label={t('acc.current')}>
          <TextInput
            type="password"
            autoComplete="current-password"
            required
            autoFocus
            value={password}
            onChange={setPassword}
          />
        </Field>
      )}
      <Field label={t('security.code')}>
        <TextInput
          inputMode="numeric"
          autoComplete="one-time-code"
          placeholder="123456"
          required
          autoFocus={task.kind === 'recovery'}
          value={code}
          onChange={setCode}
        />
      </Field>
      <ActionLine error={error} />
      <div className="flex flex-wrap gap-2">
        <Button type="submit" variant={disabling ? 'danger' : 'dark'} aria-disabled={busy}>
          {t(SUBMIT_LABELS[task.kind])}
        </Button>
        <Button variant="ghost" aria-disabled={busy} onClick={onCancel}>
          {t('c.cancelar')}
        </Button>
      </div>
    </form>
  )
}
