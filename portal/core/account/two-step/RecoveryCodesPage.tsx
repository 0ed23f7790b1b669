import { useState } from 'react'
import { CopyIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { twoStepTexts } from '#locale/texts/twoStep.ts'
import { useTexts } from '#locale/translate.ts'
import { AuthAlert } from '../shell/AuthControls.tsx'
import { AuthShell } from '../shell/AuthShell.tsx'
import { AUTH_OUTLINE_CLASS, AUTH_SUBMIT_CLASS } from '../shell/authClasses.ts'

export function RecoveryCodesPage({ codes, onDone }: { codes: string[]; onDone: () => Promise<unknown> }) {
  const t = useTexts(commonTexts, twoStepTexts)
  const [failed, setFailed] = useState(false)

  // Tell the user if copying has failed: the codes are never shown again, so they would be lost.
  const copy = async () =>
    setFailed(
      await navigator.clipboard.writeText(codes.join('\n')).then(
        () => false,
        () => true,
      ),
    )

  return (
    <AuthShell title={t('twostep.codes_title')} subtitle={t('twostep.codes_sub')}>
      <ul className="grid grid-cols-2 gap-2 rounded-card bg-soft p-5 text-center font-mono text-reading">
        {codes.map((code) => (
          <li key={code}>{code}</li>
        ))}
      </ul>
      <div className="grid gap-2.5">
        {/* biome-ignore lint/a11y/noAutofocus: the form that had the focus is gone, and copying loses nothing */}
        <button type="button" autoFocus className={AUTH_OUTLINE_CLASS} onClick={copy}>
          <CopyIcon />
          <span>{t('twostep.copy')}</span>
        </button>
        {failed && <AuthAlert text={t('c.copiar_fallo')} />}
        <button type="button" className={AUTH_SUBMIT_CLASS} onClick={onDone}>
          {t('twostep.saved')}
        </button>
      </div>
    </AuthShell>
  )
}
