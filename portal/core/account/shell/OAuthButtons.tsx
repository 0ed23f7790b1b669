import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { apiUrl, path, withQuery } from '../../api/path.ts'
import type { AuthStatus } from '../../api/sessionRecords.ts'
import { expectMessageInUrl } from '../../messageFromUrl.ts'
import { saveNextUrl } from '../returnPath.ts'
import { AUTH_OUTLINE_CLASS } from './authClasses.ts'

export function GoogleMark() {
  return (
    <svg aria-hidden="true" viewBox="0 0 24 24" fill="none" strokeWidth={3.8} className="size-4.5 shrink-0">
      <path d="M5.13 7.71A8.1 8.1 0 0 1 18.02 6.58" stroke="#ea4335" />
      <path d="M5.13 16.29A8.1 8.1 0 0 1 5.13 7.71" stroke="#fbbc05" />
      <path d="M17.63 17.83A8.1 8.1 0 0 1 5.13 16.29" stroke="#34a853" />
      <path d="M20.1 12A8.1 8.1 0 0 1 17.63 17.83M12.2 12h9.8" stroke="#4285f4" />
    </svg>
  )
}

export function MicrosoftMark() {
  return (
    <svg aria-hidden="true" viewBox="0 0 24 24" className="size-4.5 shrink-0">
      <path d="M3 3h8.5v8.5H3z" fill="#f25022" />
      <path d="M12.5 3H21v8.5h-8.5z" fill="#7fba00" />
      <path d="M3 12.5h8.5V21H3z" fill="#00a4ef" />
      <path d="M12.5 12.5H21V21h-8.5z" fill="#ffb900" />
    </svg>
  )
}

type Props = {
  oauth: AuthStatus['oauth']
  /** Only on the sign-up page: the country and language of the new account. */
  alta?: { pais: string; idioma: string }
  /** The URL to open after signing in, if it is not the start page. */
  next?: string
  /**
   * Called when the user leaves the page with one of these buttons. Otherwise the browser's back button would show typed
   * passwords again, even after the user has signed out.
   */
  clearPasswords: () => void
}

export function OAuthButtons({ oauth, alta, next, clearPasswords }: Props) {
  const t = useTexts(authTexts)
  if (!oauth?.google && !oauth?.microsoft) return null
  const googleStart = withQuery(path`/auth/oauth/google/start`, alta ? { alta: 1, ...alta } : {})

  function prepareToLeave() {
    clearPasswords()
    expectMessageInUrl()
    if (next) saveNextUrl(next)
  }

  const button = { className: AUTH_OUTLINE_CLASS, onClick: prepareToLeave }
  return (
    <div className="mt-1 grid gap-4">
      <p className="flex items-center gap-3.5 text-compact text-muted before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
        {t('auth.o_tambien')}
      </p>
      <div className="flex gap-2.5">
        {oauth.google && (
          <a href={apiUrl(googleStart)} {...button}>
            <GoogleMark />
            Google
          </a>
        )}
        {oauth.microsoft && (
          <a href={apiUrl(path`/auth/oauth/microsoft/start`)} {...button}>
            <MicrosoftMark />
            Microsoft
          </a>
        )}
      </div>
    </div>
  )
}
