import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { mobileTexts } from '#locale/texts/mobile.ts'
import { useTexts } from '#locale/translate.ts'
import { mobileBridge } from '../../desktopBridge.ts'
import { applyTheme, removeTheme } from '../../theme/applyTheme.ts'
import { Button } from '../../ui/Button.tsx'
import { AuthAlert } from '../shell/AuthControls.tsx'
import { useSignOutReason } from '../useAccountForm.ts'
import { mobileBrowserSignIn } from './mobileBrowserSignIn.ts'
import { PROGRAM_BUTTON_CLASS, ProgramSignInFrame, type SignInProgress } from './ProgramSignInFrame.tsx'
import { SIGN_IN_LIMIT_MS } from './signInRequest.ts'

function useApplySystemTheme() {
  const dark = useMediaQuery('(prefers-color-scheme: dark)')
  useLayoutEffect(() => {
    applyTheme(dark ? 'dark' : 'brivok')
    return removeTheme
  }, [dark])
}

function useMobileSignIn() {
  const [progress, setProgress] = useState<SignInProgress>({ state: 'idle' })
  const running = useRef<AbortController>(null)
  useEffect(() => () => running.current?.abort(), [])

  async function start() {
    const shell = mobileBridge()
    if (!shell || running.current) return
    running.current = new AbortController()
    const cancelled = running.current.signal
    setProgress({ state: 'waiting' })
    try {
      await mobileBrowserSignIn({
        origin: location.origin,
        openAuth: (url) => shell.openAuth(url),
        signal: AbortSignal.any([cancelled, AbortSignal.timeout(SIGN_IN_LIMIT_MS)]),
      })
      cancelled.throwIfAborted()
      location.replace('/')
    } catch {
      setProgress({ state: cancelled.aborted ? 'idle' : 'failed' })
      running.current = null
    }
  }

  return { progress, start, cancel: () => running.current?.abort() }
}

export function MobileSignIn() {
  const t = useTexts(commonTexts, authTexts, mobileTexts)
  const { progress, start, cancel } = useMobileSignIn()
  const waiting = progress.state === 'waiting'
  useApplySystemTheme()
  return (
    <ProgramSignInFrame
      title={t('mobile.login_title')}
      description={useSignOutReason() || t('mobile.login_description')}
    >
      <Button variant="dark" className={PROGRAM_BUTTON_CLASS} disabled={waiting} onClick={start}>
        {t(waiting ? 'mobile.login_waiting' : 'auth.ingresar')}
      </Button>
      <p role="status" className="text-compact text-muted">
        {t(waiting ? 'mobile.login_confirm' : 'mobile.login_browser')}
      </p>
      {waiting && (
        <Button variant="ghost" className="h-11 justify-self-center" onClick={cancel}>
          {t('c.cancelar')}
        </Button>
      )}
      {progress.state === 'failed' && <AuthAlert text={t('mobile.login_error')} />}
    </ProgramSignInFrame>
  )
}
