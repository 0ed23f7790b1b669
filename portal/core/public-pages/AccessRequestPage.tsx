import { useQuery } from '@tanstack/react-query'
import { Link, useSearchParams } from 'react-router'
import { PAGE_LOCALES, signupLanguage, signupUrl } from '../account/pageLanguage.ts'
import { AuthAlert, AuthFormResult, AuthSubmit } from '../account/shell/AuthControls.tsx'
import { AuthField, AuthTextArea } from '../account/shell/AuthField.tsx'
import { AuthShell } from '../account/shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_LINK_CLASS } from '../account/shell/authClasses.ts'
import { useAccountForm } from '../account/useAccountForm.ts'
import { authStatusQuery } from '../session.ts'
import { CONTACT_TEXTS } from './contactTexts.ts'
import { sendAccessRequest } from './sendAccessRequest.ts'

const FETCH_ONLY_ONCE = {
  staleTime: Number.POSITIVE_INFINITY,
  gcTime: Number.POSITIVE_INFINITY,
  retry: false,
  retryOnMount: false,
}

/** Whether visitors can sign up. True until the server has responded, so that the link does not appear late. */
function useIsSignupOpen(): boolean {
  const { isPending, data } = useQuery({ ...authStatusQuery, ...FETCH_ONLY_ONCE })
  return isPending || data?.signup === true
}

export function AccessRequestPage() {
  const [query] = useSearchParams()
  const language = signupLanguage(query)
  const texts = CONTACT_TEXTS[language]
  const signupOpen = useIsSignupOpen()
  const form = useAccountForm({
    initial: { name: '', company: '', email: '', need: '', website: '' },
    send: (request) => sendAccessRequest(request, texts),
  })
  const optional = (label: string) => (
    <>
      {label} <small className="ml-1 font-medium text-caption text-muted">{texts.opcional}</small>
    </>
  )

  return (
    <AuthShell
      title={form.sent ? texts.enviadoTitulo : texts.titulo}
      subtitle={form.sent ? texts.enviadoSub : texts.sub}
      lang={PAGE_LOCALES[language]}
    >
      {!form.sent && (
        <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
          <AuthField
            {...form.field('name')}
            label={texts.nombre}
            autoComplete="name"
            maxLength={100}
            autoFocus
            required
          />
          <AuthField
            {...form.field('email')}
            label={texts.correo}
            type="email"
            autoComplete="email"
            maxLength={254}
            required
          />
          <AuthField
            {...form.field('company')}
            label={optional(texts.empresa)}
            autoComplete="organization"
            maxLength={160}
          />
          <AuthTextArea
            {...form.field('need')}
            label={optional(texts.necesidad)}
            placeholder={texts.ejemplo}
            maxLength={2000}
          />
          <label aria-hidden className="sr-only">
            Website
            <input {...form.field('website')} tabIndex={-1} autoComplete="off" />
          </label>
          <AuthAlert text={form.error} />
          <AuthSubmit busy={form.busy}>{form.busy ? texts.guardando : texts.enviar}</AuthSubmit>
          <p className="text-center text-muted text-note">{texts.uso}</p>
        </form>
      )}
      <AuthFormResult done={form.sent && texts.seguir} />
      <nav className="flex flex-wrap justify-center gap-x-5 gap-y-2">
        <Link to="/" className={AUTH_LINK_CLASS}>
          {texts.volver}
        </Link>
        {signupOpen && (
          <a href={signupUrl(PAGE_LOCALES[language])} className={AUTH_LINK_CLASS}>
            {texts.crear}
          </a>
        )}
        <Link to="/login" className={AUTH_LINK_CLASS}>
          {texts.yaTengo}
        </Link>
      </nav>
    </AuthShell>
  )
}
