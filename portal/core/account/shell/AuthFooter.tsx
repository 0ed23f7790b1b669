import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { publicOrigin } from '../../safeUrls.ts'
import { AUTH_QUIET_LINK_CLASS } from './authClasses.ts'

const LEGAL_PAGES = ['terminos', 'privacidad', 'reembolsos'] as const

/** The pages belong to the web site and open beside the portal, so that a half-filled form stays. */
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
