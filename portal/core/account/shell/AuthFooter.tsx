import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { publicOrigin } from '../../safeUrls.ts'
import { AUTH_QUIET_LINK_CLASS } from './authClasses.ts'

const LEGAL_PAGES = ['terminos', 'privacidad', 'reembolsos'] as const

/** Links to legal pages of the web site. They open in a new tab, so that a half-filled form is not lost. */
export function AuthFooter() {
  const t = useTexts(authTexts)
  return (
    <ul className="flex gap-3 text-caption">
      {LEGAL_PAGES.map((page) => (
        <li key={page}>
          <a href={`${publicOrigin()}/${page}/`} target="_blank" rel="noopener" className={AUTH_QUIET_LINK_CLASS}>
            {t(`auth.${page}`)}
          </a>
        </li>
      ))}
    </ul>
  )
}
