import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useParams } from 'react-router'
import { commonTexts } from '#locale/texts/common.ts'
import { newPasswordTexts } from '#locale/texts/newPassword.ts'
import { useTexts } from '#locale/translate.ts'
import { ApiError, errorMessage, hasStatus } from '../api/errors.ts'
import { AuthAlert, AuthLinkRow, AuthNote } from './shell/AuthControls.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_SUBMIT_CLASS } from './shell/authClasses.ts'

/**
 * Whether the server has rejected the link itself. If the server is down, slow or busy, nothing is known about the
 * link.
 */
const isLinkRejected = (error: Error) => error instanceof ApiError && error.status < 500 && !hasStatus(error, 408, 429)

/** Whether a link was used or has expired since the page was opened. `request` fetches the link's data. */
export const isLinkUsedOrExpired = (request: Promise<unknown>) =>
  request.then(
    () => false,
    (error: Error) => isLinkRejected(error),
  )

type Props<Info> = {
  kind: 'invite' | 'reset'
  fetchInfo: (token: string) => Promise<Info>
  children: (info: Info, token: string) => ReactNode
}

/** Fetches the data behind the token in the URL, and shows the page only if the link is still valid. */
export function OneTimeLink<Info>({ kind, fetchInfo, children }: Props<Info>) {
  const t = useTexts(commonTexts, newPasswordTexts)
  const { token = '' } = useParams()
  const link = useQuery({
    queryKey: [kind, token],
    queryFn: () => fetchInfo(token),
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  })

  if (link.isPending) return <AuthPlaceholder />
  if (link.isSuccess) return children(link.data, token)
  const toLogin = <AuthLinkRow to="/login">{t('auth.ir_login')}</AuthLinkRow>
  if (isLinkRejected(link.error)) {
    return (
      <AuthShell title={t('auth.link_vencido')} subtitle={t(`auth.${kind}_vencido_sub`)}>
        <AuthNote>{t('auth.invite_pedir')}</AuthNote>
        {toLogin}
      </AuthShell>
    )
  }
  return (
    <AuthShell title={t('auth.link_sin_revisar')} subtitle={t('auth.link_sin_revisar_sub')}>
      <AuthAlert text={errorMessage(link.error)} />
      <button type="button" className={AUTH_SUBMIT_CLASS} onClick={() => link.refetch()}>
        {t('c.volver_intentar')}
      </button>
      {toLogin}
    </AuthShell>
  )
}
