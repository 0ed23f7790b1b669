import type { ReactNode } from 'react'
import type { Language } from '#locale/language.ts'
import { mosaicTexts } from '#locale/texts/mosaic.ts'
import { textsIn } from '#locale/translate.ts'

export type MosaicTile = { id: string; look: 'light' | 'dark'; body: ReactNode }
type Topic = 'arca' | 'invoices' | 'modules' | 'banks' | 'customers' | 'reports' | 'channels'

const BAR_HEIGHTS = [16, 30, 22, 44, 34, 56, 42]
const BAR_FILLS: Record<number, string> = { 3: 'var(--landing-lilac)', 5: 'var(--color-brand)' }

const BARS = BAR_HEIGHTS.map((height, index) => (
  <rect
    key={height}
    x={6 + 16 * index}
    y={64 - height}
    width={9}
    height={height}
    rx={2.5}
    fill={BAR_FILLS[index] ?? 'var(--landing-pale)'}
  />
))

const LINES = (
  <>
    <g fill="none" stroke="var(--landing-pale)" strokeWidth={3} strokeLinecap="round" strokeLinejoin="round">
      <path d="M6 62 26 58 46 60 66 50 86 54 108 40" opacity={0.4} />
      <path d="M6 54 26 44 46 48 66 28 86 34 108 14" />
    </g>
    <circle cx={108} cy={14} r={4} fill="white" />
  </>
)

function MosaicLogo() {
  return (
    <>
      <img
        src="/brivok-logo.svg"
        alt=""
        draggable={false}
        className="mx-auto mt-auto aspect-square w-[calc((100%+32px)*0.38)]"
      />
      <b className="mx-auto mt-3 mb-auto text-card text-white">BRIVOK AI</b>
    </>
  )
}

function MosaicChart({ caption, children }: { caption: string; children: ReactNode }) {
  return (
    <>
      {caption}
      <svg aria-hidden="true" viewBox="0 0 120 70" className="mt-auto w-full">
        {children}
      </svg>
    </>
  )
}

function MosaicTileText({ title, desc, dark }: { title: string; desc: string; dark: boolean }) {
  return (
    <>
      <span aria-hidden="true" className="mb-auto font-normal text-(--landing-lilac) text-[22px] leading-5">
        +
      </span>
      <b
        className={`font-bold text-reading leading-5 tracking-[-0.01em] ${dark ? 'text-white' : 'text-(--landing-ink)'}`}
      >
        {title}
      </b>
      {desc}
    </>
  )
}

/** Returns the tiles, most important first, because a small mosaic shows only the first ones. */
export function mosaicTiles(lang: Language, country?: string | null): MosaicTile[] {
  const t = textsIn(lang, mosaicTexts)
  const createTextTile = (id: string, topic: Topic, look: MosaicTile['look'] = 'light'): MosaicTile => ({
    id,
    look,
    body: <MosaicTileText title={t(`landing.${topic}`)} desc={t(`landing.${topic}_desc`)} dark={look === 'dark'} />,
  })
  return [
    { id: 'logo', look: 'dark', body: <MosaicLogo /> },
    createTextTile('t1', !country || country.toUpperCase() === 'AR' ? 'arca' : 'invoices'),
    { id: 'chart', look: 'light', body: <MosaicChart caption={t('landing.collections')}>{BARS}</MosaicChart> },
    createTextTile('t2', 'modules', 'dark'),
    createTextTile('t3', 'banks'),
    { id: 'line', look: 'dark', body: <MosaicChart caption={t('landing.cash_flow')}>{LINES}</MosaicChart> },
    createTextTile('t4', 'customers'),
    createTextTile('t5', 'reports'),
    createTextTile('t6', 'channels'),
  ]
}
