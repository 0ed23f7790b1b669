import { useQuery } from '@tanstack/react-query'
import type { ComponentProps, SubmitEvent } from 'react'
import { GoogleMark } from '#core/account/shell/OAuthButtons.tsx'
import type { GuestClaim } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { apiUrl, path } from '#core/api/path.ts'
import { publicOrigin } from '#core/safeUrls.ts'
import { authStatusQuery } from '#core/session.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { guestTexts } from '#locale/texts/guest.ts'
import { useTexts } from '#locale/translate.ts'
import { keepGuestTexts } from '../session/lastUser.ts'

const FIELDS = [
  { name: 'name', autoComplete: 'name' },
  { name: 'empresa', autoComplete: 'organization' },
  { name: 'email', autoComplete: 'email', type: 'email' },
  { name: 'password', autoComplete: 'new-password', type: 'password', minLength: 8 },
] as const satisfies ComponentProps<'input'>[]

export type ClaimResult = { email: string; delivered: boolean }

type Props = { values: GuestClaim; onChange(values: GuestClaim): void; onClaimed(result: ClaimResult): void }

export function ClaimForm({ values, onChange, onClaimed }: Props) {
  const t = useTexts(guestTexts)
  const offersGoogle = useQuery(authStatusQuery).data?.oauth?.google
  const action = useAction()

  async function claim() {
    const { delivery_failed } = await apiClient.guestClaim(values)
    onClaimed({ email: values.email, delivered: delivery_failed !== true })
  }

  function submit(event: SubmitEvent) {
    event.preventDefault()
    void action.run(claim, { fallback: t('guest.fallo') })
  }

  return (
    <form onSubmit={submit} className="grid gap-2.5">
      <p className="mb-1.5 text-muted">{t('guest.form')}</p>
      {offersGoogle && (
        <>
          <a
            // Use the server's public URL. With a relative URL, the desktop program would block the server's redirect
            // to Google and show a blank page.
            href={publicOrigin() + apiUrl(path`/auth/oauth/google/start?reclamar=1`)}
            onClick={keepGuestTexts}
            className={buttonVariants({ className: 'h-9 gap-2 rounded-control text-body' })}
          >
            <GoogleMark />
            {t('guest.google')}
          </a>
          <p className="text-center text-caption text-muted">{t('guest.o_correo')}</p>
        </>
      )}
      {FIELDS.map((field) => (
        <Field key={field.name} label={t(`guest.${field.name}`)} labelClassName="sr-only">
          <TextInput
            {...field}
            required
            placeholder={t(`guest.${field.name}`)}
            value={values[field.name]}
            onChange={(text) => onChange({ ...values, [field.name]: text })}
          />
        </Field>
      ))}
      <ActionLine error={action.error} />
      <button type="submit" disabled={action.busy} className={`${dialogClasses.primary} mt-1.5`}>
        {t(action.busy ? 'guest.enviando' : 'guest.enviar')}
      </button>
    </form>
  )
}
