import { joinWithDots } from '#base/text.ts'
import { asList, asRecord } from '#base/values.ts'
import { AlertCircleIcon, GlobeAltIcon, MoonIcon, SunIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote, CardWarning } from '../cards/parts/CardNote.tsx'
import { trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'

/** The time at a place. If no time zone was found for the place, `error` is set instead. */
type ClockEntry = { pedida?: unknown; zona?: unknown; hora?: unknown; fecha?: unknown; utc?: unknown; error?: unknown }

/** Returns "Buenos Aires" for "America/Buenos_Aires". */
const placeLabel = (text: string) => (text.includes('/') ? text.replace(/.*\//, '').replaceAll('_', ' ') : text)

function iconForTime(time: string) {
  const hour = Number(/^\d+(?=:|$)/.exec(time)?.[0] ?? Number.NaN)
  if (!(hour <= 23)) return [AlertCircleIcon, 'card.odd_time'] as const
  return hour >= 6 && hour < 18 ? ([SunIcon, 'card.daytime'] as const) : ([MoonIcon, 'card.nighttime'] as const)
}

function ClockTile({ place, entry, l }: { place: string; entry: ClockEntry; l: Language }) {
  const t = createCardTranslator(l)
  const time = trimmedText(entry.hora)
  const [Icon, meaning] = iconForTime(time)
  return (
    <li className="flex items-start gap-3 rounded-control bg-soft px-3 py-2.5 only:col-span-full">
      <div className="min-w-0 flex-1">
        <p className="font-semibold text-compact">{place}</p>
        <p className="text-figure tabular-nums">{time}</p>
        <p className="text-muted text-note">{joinWithDots(t.day(entry.fecha), trimmedText(entry.utc))}</p>
      </div>
      <span
        role="img"
        aria-label={t(meaning)}
        className="grid size-8 place-items-center rounded-full bg-surface text-muted"
      >
        <Icon />
      </span>
    </li>
  )
}

export function WorldClockCard({ card: { datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const entries = asList(datos.otras).map(asRecord)
  const placeOf = ({ zona, pedida }: ClockEntry) =>
    (trimmedText(zona) && trimmedText(zona) === trimmedText(datos.tu_zona) && trimmedText(datos.tu_lugar)) ||
    placeLabel(trimmedText(pedida) || trimmedText(zona))
  const home = asRecord(datos.argentina)
  const tiles =
    !entries.length && trimmedText(home.hora)
      ? [{ place: 'Argentina', entry: home }]
      : entries
          .filter(({ hora, fecha }) => trimmedText(hora) && trimmedText(fecha))
          .map((entry) => ({ place: placeOf(entry), entry }))
  const unknown = entries.filter(({ error }) => trimmedText(error))
  if (!tiles.length && !unknown.length) return null
  return (
    <CardFrame
      icon={GlobeAltIcon}
      title={t(tiles.length > 1 ? 'card.world_time' : 'card.time')}
      description={t('card.when_asked')}
    >
      <ul className="grid @md:grid-cols-2 grid-cols-1 gap-2 empty:hidden">
        {tiles.map((tile, index) => (
          <ClockTile key={index} {...tile} l={l} />
        ))}
      </ul>
      {unknown.length > 0 && (
        <CardWarning>
          {unknown.map(({ pedida }, index) => (
            <p key={index}>{t('card.no_zone', { place: placeLabel(trimmedText(pedida)) })}</p>
          ))}
        </CardWarning>
      )}
      {trimmedText(datos.sin_confirmar) && <CardNote icon={AlertCircleIcon}>{t('card.approximate')}</CardNote>}
    </CardFrame>
  )
}
