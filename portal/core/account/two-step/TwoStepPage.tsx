import { useState } from 'react'
import { twoStepTexts } from '#locale/texts/twoStep.ts'
import { useTexts } from '#locale/translate.ts'
import type { TwoFactorPending } from '../../api/accountRecords.ts'
import { apiClient } from '../../api/apiClient.ts'
import { AuthAlert, AuthSubmit } from '../shell/AuthControls.tsx'
import { AuthField } from '../shell/AuthField.tsx'
import { AuthShell } from '../shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_LINK_CLASS, AUTH_QUIET_LINK_CLASS } from '../shell/authClasses.ts'
import { useAccountForm } from '../useAccountForm.ts'
import { EnrollmentKey } from './EnrollmentKey.tsx'
import { RecoveryCodesPage } from './RecoveryCodesPage.tsx'

const TEXT_KEYS = {
  app: { title: 'twostep.title', sub: 'twostep.sub', submit: 'twostep.continue' },
  recovery: { title: 'twostep.title', sub: 'twostep.recovery_sub', submit: 'twostep.continue' },
  enroll: { title: 'twostep.enroll_title', sub: 'twostep.enroll_sub', submit: 'twostep.activate' },
} as const

type Props = TwoFactorPending & { onDone: () => Promise<unknown>; onBack: () => void }

export function TwoStepPage({ challenge, kind, onDone, onBack }: Props) {
  const t = useTexts(twoStepTexts)
  const [recovering, setRecovering] = useState(false)
  const [recoveryCodes, setRecoveryCodes] = useState<string[]>()
  const form = useAccountForm({
    initial: { code: '' },
    fallbackError: t('twostep.error'),
    advice: t('twostep.perhaps_on'),
    async send({ code }) {
      if (kind === 'enroll') setRecoveryCodes((await apiClient.twoFactorEnrollConfirm(challenge, code)).recovery_codes)
      else await apiClient.twoFactorChallenge(challenge, code).then(onDone)
    },
  })

  function switchMode() {
    setRecovering(!recovering)
    form.set({ code: '' })
    form.clearError()
  }

  if (recoveryCodes) return <RecoveryCodesPage codes={recoveryCodes} onDone={onDone} />
  const mode = recovering ? 'recovery' : 'app'
  const textKeys = TEXT_KEYS[kind === 'enroll' ? kind : mode]
  return (
    <AuthShell title={t(textKeys.title)} subtitle={t(textKeys.sub)}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        {kind === 'enroll' && <EnrollmentKey challenge={challenge} />}
        <AuthField
          // Remount the field when the mode changes, so that it gets the focus again.
          key={mode}
          {...form.field('code')}
          label={t(recovering ? 'twostep.recovery_code' : 'twostep.code')}
          type="text"
          inputMode={recovering ? 'text' : 'numeric'}
          placeholder={recovering ? 'xxxxx-xxxxx' : '123456'}
          autoComplete="one-time-code"
          autoCapitalize="none"
          spellCheck={false}
          autoFocus
          required
        />
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{t(form.busy ? 'twostep.checking' : textKeys.submit)}</AuthSubmit>
      </form>
      <div className="grid justify-items-center gap-2">
        {kind === 'login' && (
          <button type="button" className={AUTH_LINK_CLASS} onClick={switchMode}>
            {t(recovering ? 'twostep.use_app' : 'twostep.no_app')}
          </button>
        )}
        <button type="button" className={AUTH_QUIET_LINK_CLASS} onClick={onBack}>
          {t('twostep.back')}
        </button>
      </div>
    </AuthShell>
  )
}
