import type { ComponentProps } from 'react'
import { authTexts } from '#locale/texts/auth.ts'
import { newPasswordTexts } from '#locale/texts/newPassword.ts'
import { useTexts } from '#locale/translate.ts'
import { AuthField } from './shell/AuthField.tsx'
import { USERNAME_FIELD } from './useAccountForm.ts'

type Props = {
  field: (name: 'name' | 'username') => Pick<ComponentProps<typeof AuthField>, 'name' | 'value' | 'onChange'>
}

/** The name and the email address for a new account. */
export function NameAndEmailFields({ field }: Props) {
  const t = useTexts(authTexts, newPasswordTexts)
  return (
    <>
      <AuthField
        {...field('name')}
        label={t('auth.nombre')}
        placeholder={t('auth.nombre_ph')}
        autoComplete="name"
        autoFocus
        required
      />
      <AuthField
        {...field('username')}
        {...USERNAME_FIELD}
        label={t('auth.usuario_email')}
        placeholder={t('auth.usuario_ph')}
      />
    </>
  )
}
