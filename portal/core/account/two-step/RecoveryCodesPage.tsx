import { useEffect, useRef, useState } from 'react'
import { useBlocker } from 'react-router'
import { CheckIcon, CopyIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { twoStepTexts } from '#locale/texts/twoStep.ts'
import { useTexts } from '#locale/translate.ts'
import { AuthAlert } from '../shell/AuthControls.tsx'
import { AuthShell } from '../shell/AuthShell.tsx'
import { AUTH_OUTLINE_CLASS, AUTH_SUBMIT_CLASS } from '../shell/authClasses.ts'

/**
 * Asks for confirmation before the user leaves the page, because the recovery codes are never shown again. Returns a
 * function that allows leaving.
 */
function useConfirmBeforeLeaving(warningText: string) {
  const saved = useRef(false)
  useBlocker(() => !saved.current && !confirm(warningText))
  useEffect(() => {
    const warnBeforeUnload = (event: Event) => saved.current || event.preventDefault()
    addEventListener('beforeunload', warnBeforeUnload)
    return () => removeEventListener('beforeunload', warnBeforeUnload)
  }, [])
  return () => {
    saved.current = true
  }
}

export function RecoveryCodesPage({ codes, onDone }: { codes: string[]; onDone: () => Promise<unknown> }) {
  const t = useTexts(commonTexts, twoStepTexts)
  const allowLeaving = useConfirmBeforeLeaving(t('twostep.leave'))
  const [copied, setCopied] = useState<boolean>()

  async function copy() {
    try {
      await navigator.clipboard.writeText(codes.join('\n'))
      setCopied(true)
    } catch {
      setCopied(false)
    }
  }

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
          {copied ? <CheckIcon /> : <CopyIcon />}
          <span>{t('twostep.copy')}</span>
        </button>
        <span role="status" className="sr-only">
          {copied && t('c.copiado')}
        </span>
        {copied === false && <AuthAlert text={t('c.copiar_fallo')} />}
        <button
          type="button"
          className={AUTH_SUBMIT_CLASS}
          onClick={() => {
            allowLeaving()
            return onDone()
          }}
        >
          {t('twostep.saved')}
        </button>
      </div>
    </AuthShell>
  )
}
