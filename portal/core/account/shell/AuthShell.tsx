import { type ReactNode, useState } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import { LANGUAGES, PageLanguageContext } from '#locale/language.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { desktopBridge } from '../../desktopBridge.ts'
import { PageHeading } from '../../ui/PageHeading.tsx'
import { LazyNovedadesPanel } from '../../updates/LazyNovedadesPanel.tsx'
import { NovedadesButton } from '../../updates/NovedadesButton.tsx'
import { useNovedadesUnread } from '../../updates/useNovedadesUnread.ts'
import { MarketingAside } from '../landing/MarketingAside.tsx'
import { WindowsDownloadLink } from '../WindowsDownloadLink.tsx'
import { AuthFooter } from './AuthFooter.tsx'
import { AuthWordmark } from './AuthWordmark.tsx'
import { AUTH_NOTE_CLASS, AUTH_OUTLINE_CLASS, AUTH_QUIET_LINK_CLASS } from './authClasses.ts'
import './authPalette.css'

function ReleaseNotes() {
  const [open, setOpen] = useState(false)
  const { hayNuevas, marcarVistas } = useNovedadesUnread()
  return (
    <>
      <NovedadesButton hayNuevas={hayNuevas} onClick={() => setOpen(true)} />
      <LazyNovedadesPanel open={open} onOpenChange={setOpen} nuevas={hayNuevas} onVistas={marcarVistas} />
    </>
  )
}

type Props = {
  title: ReactNode
  subtitle?: ReactNode
  /** The language of the page's own texts, if it differs from the user's language. */
  lang?: string
  children?: ReactNode
}

export function AuthShell({ title, subtitle, lang, children }: Props) {
  const t = useTexts(authTexts)
  const withAside = useMediaQuery('(min-width: 1024px)') && !desktopBridge()
  return (
    <div className="auth-palette flex h-dvh">
      {withAside && <MarketingAside />}
      <main className="relative flex min-w-0 flex-1 flex-col items-center overflow-y-auto px-6 max-[359px]:px-4">
        <div className="flex h-18 w-full max-w-100 shrink-0 items-center justify-between gap-3 max-[359px]:gap-0 xl:max-w-105">
          {withAside ? (
            <a href="/" className={`${AUTH_QUIET_LINK_CLASS} flex items-center gap-2`}>
              <ArrowLeftIcon />
              {t('auth.volver_inicio')}
            </a>
          ) : (
            <AuthWordmark />
          )}
          <ReleaseNotes />
        </div>
        <div className="wrap-anywhere my-auto w-full max-w-100 pt-2 pb-7 xl:max-w-105">
          <PageHeading lang={lang} className="text-balance font-bold text-[30px] leading-[38px] tracking-[-0.03em]">
            {title}
          </PageHeading>
          {subtitle && (
            <p lang={lang} className={`${AUTH_NOTE_CLASS} mt-1.5`}>
              {subtitle}
            </p>
          )}
          <div className="mt-7 grid grid-cols-1 gap-5.5">
            <div lang={lang} className="contents">
              <PageLanguageContext value={LANGUAGES.find((code) => lang?.startsWith(code)) ?? t.language}>
                {children}
              </PageLanguageContext>
            </div>
            <WindowsDownloadLink
              className={AUTH_OUTLINE_CLASS}
              english={t.language === 'en'}
              portuguese={t.language === 'pt'}
            />
          </div>
          <footer className="mt-6.5 grid justify-items-center gap-2 text-caption text-muted">
            <p>{t('auth.pie')}</p>
            <AuthFooter />
          </footer>
        </div>
      </main>
    </div>
  )
}
