import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { useLanguage } from '#locale/language.ts'
import { REGIONS } from '#locale/regions.ts'
import type { AccountKind } from '../api/accountRecords.ts'
import { apiClient } from '../api/apiClient.ts'
import { AccountKindChoice } from './AccountKindChoice.tsx'
import {
  accessRequestUrl,
  countryName,
  emailVerificationUrl,
  PAGE_LOCALES,
  signupCountry,
  signupLanguage,
} from './pageLanguage.ts'
import { AuthAlert, AuthLinkRow, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField, AuthSelect } from './shell/AuthField.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS } from './shell/authClasses.ts'
import { OAuthButtons } from './shell/OAuthButtons.tsx'
import { SIGNUP_TEXTS } from './signupTexts.ts'
import { NEW_PASSWORD_FIELD, USERNAME_FIELD, useAccountForm } from './useAccountForm.ts'
import { useAuthStatus } from './useAuthStatus.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

export function SignupPage() {
  const [query] = useSearchParams()
  const language = signupLanguage(query, useLanguage())
  const texts = SIGNUP_TEXTS[language]
  const { pending, status } = useAuthStatus()
  const leaveFor = useLeaveAccountPages()
  const [kind, setKind] = useState<AccountKind>(
    query.get('cuenta') === 'empresa' || query.get('org') ? 'empresa' : 'personal',
  )
  const forCompany = kind === 'empresa'
  const form = useAccountForm({
    initial: {
      name: '',
      org: '',
      username: query.get('email') ?? '',
      pais: signupCountry(query),
      password: '',
      repeated: '',
    },
    fallbackError: texts.error,
    advice: texts.quizas,
    async send({ repeated, org, ...account }) {
      if (account.password !== repeated) throw new Error(texts.noCoinciden)
      await apiClient.signup({ ...account, org: forCompany ? org : '', cuenta: kind })
      await leaveFor(emailVerificationUrl(language), { email: account.username })
    },
  })

  function chooseKind(chosen: AccountKind) {
    setKind(chosen)
    form.clearError()
  }

  if (pending) return <AuthPlaceholder />
  if (status?.user) return <Navigate to="/" replace />
  if (status?.signup === false) return <Navigate to={accessRequestUrl(PAGE_LOCALES[language])} replace />
  const password = { ...NEW_PASSWORD_FIELD, placeholder: texts.clavePh }
  return (
    <AuthShell title={texts.titulo} subtitle={texts.sub} lang={PAGE_LOCALES[language]}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        <AccountKindChoice texts={texts} chosen={kind} onChoose={chooseKind} />
        <AuthField
          {...form.field('name')}
          label={texts.nombre}
          placeholder={texts.nombrePh}
          autoComplete="name"
          autoFocus
          required
        />
        {forCompany && (
          <AuthField
            {...form.field('org')}
            label={texts.empresa}
            placeholder={texts.empresaPh}
            autoComplete="organization"
            required
          />
        )}
        <AuthField {...form.field('username')} {...USERNAME_FIELD} label={texts.email} placeholder={texts.emailPh} />
        <AuthSelect {...form.field('pais')} label={forCompany ? texts.pais : texts.paisMio} autoComplete="country">
          {REGIONS.map(({ codigo }) => (
            <option key={codigo} value={codigo}>
              {countryName(codigo, language)}
            </option>
          ))}
        </AuthSelect>
        <AuthField {...form.field('password')} {...password} label={texts.clave} />
        <AuthField {...form.field('repeated')} {...password} label={texts.repetir} />
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{form.busy ? texts.creando : texts.crear}</AuthSubmit>
        <OAuthButtons
          oauth={status?.oauth}
          alta={{ pais: form.values.pais, idioma: language }}
          clearPasswords={() => form.set({ password: '', repeated: '' })}
        />
      </form>
      <AuthLinkRow to="/login">{texts.yaTengo}</AuthLinkRow>
    </AuthShell>
  )
}
