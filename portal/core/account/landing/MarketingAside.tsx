import { lazy, Suspense } from 'react'
import { landingTexts } from '#locale/texts/landing.ts'
import { useTexts } from '#locale/translate.ts'
import { Pill } from '../../ui/Pill.tsx'
import { AuthWordmark } from '../shell/AuthWordmark.tsx'
import './landing.css'

const EmptySpace = () => <div className="flex-1" />

/**
 * Loaded on demand, because signed-in users download the entry module too. If it fails to load, the page is shown
 * without the tiles.
 */
const TileMosaic = lazy(() =>
  import('./TileMosaic.tsx').then(
    ({ TileMosaic }) => ({ default: TileMosaic }),
    () => ({ default: EmptySpace }),
  ),
)

export function MarketingAside() {
  const t = useTexts(landingTexts)
  return (
    <aside className="landing flex w-[54%] shrink-0 flex-col overflow-hidden px-10 pt-8.5 pb-9 xl:w-[56%]">
      <div className="flex items-center gap-3">
        <AuthWordmark darkText />
        <Pill className="bg-white/70 font-bold text-brand">Beta</Pill>
      </div>
      <h2 className="mt-5.5 font-bold text-[33px] leading-[42px] tracking-[-0.03em]">
        {t('landing.heading')} <span className="whitespace-nowrap text-accent">{t('landing.heading_brand')}</span>
      </h2>
      <p className="mt-2 max-w-[60ch] font-medium text-muted text-reading leading-[23px]">{t('landing.lead')}</p>
      <Suspense fallback={<EmptySpace />}>
        <TileMosaic lang={t.language} />
      </Suspense>
      <p className="flex min-h-13 shrink-0 items-center justify-between gap-4 rounded-card border border-white/30 bg-white/18 px-5 text-white">
        {t('landing.companies')} <b>Gallimantra</b>
      </p>
    </aside>
  )
}
