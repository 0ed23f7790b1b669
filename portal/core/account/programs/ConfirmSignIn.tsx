import { useQuery } from '@tanstack/react-query'
import type { SubmitEvent } from 'react'
import { useNavigate } from 'react-router'
import { ignoreClicksUntilPause } from '#base/ignoreEarlyClicks.ts'
import { isMeantForPreviousPage } from '#base/isMeantForPreviousPage.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { AccountIcon } from '#locale/brivokUiIcons.ts'
import type { DesktopAuthRequest } from '../../api/accountRecords.ts'
import { apiClient } from '../../api/apiClient.ts'
import { AuthRequired } from '../../api/errors.ts'
import { computeSignInCode } from '../../computeSignInCode.ts'
import { publicOrigin } from '../../safeUrls.ts'
import { AuthAlert, AuthSubmit } from '../shell/AuthControls.tsx'
import { AUTH_FORM_CLASS, AUTH_NOTE_CLASS } from '../shell/authClasses.ts'
import { useAccountForm } from '../useAccountForm.ts'
import { SignInCode } from './SignInCode.tsx'
import { CALLBACK_PATH, isRedirectForRequest } from './signInRequest.ts'

type Props = {
  request: DesktopAuthRequest
  /** Whether the program polls the server for the result, instead of waiting for a redirect. */
  polls: boolean
  username?: string
  onSessionLost: () => void
}

export function ConfirmSignIn({ request, polls, username, onSessionLost }: Props) {
  const navigate = useNavigate()
  // On a phone or tablet, this page covers the mobile app, so the user could not compare a code. The desktop program,
  // which also runs on Windows tablets, shows one.
  const coversProgram = useMediaQuery('(pointer: coarse)') && !navigator.userAgent.includes('Windows')
  const { data: code } = useQuery({
    queryKey: ['sign-in-code', request.code_challenge],
    queryFn: () => computeSignInCode(request.code_challenge),
  })
  const form = useAccountForm({
    initial: {},
    advice: 'Quizás la aplicación ya abrió tu cuenta. Fijate antes de volver a intentar.',
    async send() {
      const { redirect_url } = await apiClient.authorizeDesktop(request).catch((failure) => {
        if (failure instanceof AuthRequired) onSessionLost()
        throw failure
      })
      if (!isRedirectForRequest(redirect_url, request)) throw new Error('No pudimos conectar la aplicación.')
      if (request.redirect_uri === publicOrigin() + CALLBACK_PATH) {
        await navigate(CALLBACK_PATH, { replace: true, state: { authorized: true } })
      } else if (!polls) location.assign(redirect_url)
    },
  })

  function handleSubmit(event: SubmitEvent<HTMLFormElement>) {
    if (!isMeantForPreviousPage()) return form.submit(event)
    event.preventDefault()
    // Look disabled meanwhile. Users who have compared the code in the program often click at once.
    ignoreClicksUntilPause(event.nativeEvent.submitter)
  }

  if (form.sent) {
    return (
      <p role="status" className={AUTH_NOTE_CLASS}>
        Autorizaste el ingreso. BRIVOK va a abrir tu cuenta en la aplicación. Podés cerrar esta pestaña.
      </p>
    )
  }
  return (
    <form className={AUTH_FORM_CLASS} onSubmit={handleSubmit}>
      <p className="flex items-center gap-3 font-semibold text-reading">
        <span className="grid size-10 shrink-0 place-items-center rounded-full bg-accent-soft text-accent">
          <AccountIcon className="size-5" />
        </span>
        {username}
      </p>
      {!coversProgram && <SignInCode label="¿La aplicación muestra este mismo código?" code={code} />}
      <p className="text-muted">
        Continuá solo si {!coversProgram && 'coincide y '}empezaste en la aplicación, no en este navegador. Si llegaste
        desde un correo, un chat o una sección, cerrá la pestaña: otra persona entraría a tu cuenta.
      </p>
      <AuthAlert text={form.error} />
      <AuthSubmit busy={form.busy || !username || !code} ref={username && code ? ignoreClicksUntilPause : undefined}>
        {form.busy ? 'Conectando…' : 'Continuar en BRIVOK'}
      </AuthSubmit>
    </form>
  )
}
