import { useRef } from 'react'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'
import { asNumber } from '#base/values.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { ChevronLeftIcon, ChevronRightIcon, CloudIcon, RainIcon, StormIcon, SunIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { lookUp, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'

const SCROLL_STEP = 240
const HEADING = 'Pronóstico por hora'

const CONDITIONS: Record<string, [label: string, icon: Icon]> = {
  despejado: ['Despejado', SunIcon],
  nublado: ['Nublado', CloudIcon],
  niebla: ['Niebla', CloudIcon],
  llovizna: ['Llovizna', RainIcon],
  lluvia: ['Lluvia', RainIcon],
  nieve: ['Nieve', RainIcon],
  tormenta: ['Tormenta', StormIcon],
  variable: ['Variable', CloudIcon],
}

const formatDegrees = (temperature?: number) => (temperature === undefined ? MISSING : `${Math.round(temperature)}°`)

function formatTemperatureRange(hours: Record<string, unknown>[]) {
  const known = hours.flatMap(({ temperatura }) => asNumber(temperatura) ?? [])
  return known.length
    ? [...new Set([formatDegrees(Math.min(...known)), formatDegrees(Math.max(...known))])].join(' – ')
    : ''
}

function HourTile({ hour }: { hour: Record<string, unknown> }) {
  const [label, Icon] = lookUp(CONDITIONS, hour.estado) ?? [trimmedText(hour.estado) || MISSING, CloudIcon]
  const rain = asNumber(hour.lluvia_prob)
  return (
    <li className="flex w-23 flex-col items-center gap-1 rounded-control bg-soft px-1.5 py-2.5 text-center text-caption">
      <span className="text-muted tabular-nums">{trimmedText(hour.hora)}</span>
      <Icon className="size-6 text-muted" />
      <span className="figures text-heading">{formatDegrees(asNumber(hour.temperatura))}</span>
      <span className="line-clamp-2 h-8 text-muted">{label}</span>
      {rain !== undefined && <span className="figures text-accent">Lluvia {Math.round(rain)}%</span>}
    </li>
  )
}

export function WeatherCard({ card: { titulo, resumen, datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const strip = useRef<HTMLUListElement>(null)
  const hours = recordsOf(datos.horas).filter(({ hora }) => trimmedText(hora))
  if (!hours.length) return null
  const place = trimmedText(datos.lugar)
  const span = formatTemperatureRange(hours)
  const rain = asNumber(datos.lluvia_max_prob)
  const scroll = (left: number) => strip.current?.parentElement?.scrollBy({ left, behavior: preferredScrollBehavior() })
  const arrows = hours.length > 4 && (
    <div className="flex print:hidden">
      <IconButton label={t('card.scroll_left')} onClick={() => scroll(-SCROLL_STEP)}>
        <ChevronLeftIcon />
      </IconButton>
      <IconButton label={t('card.scroll_right')} onClick={() => scroll(SCROLL_STEP)}>
        <ChevronRightIcon />
      </IconButton>
    </div>
  )
  return (
    <CardFrame
      icon={CloudIcon}
      overline={HEADING}
      title={titulo ?? (place ? `Clima en ${place}` : 'Clima')}
      description={resumen ?? trimmedText(datos.provincia)}
      aside={arrows}
    >
      <p className="flex flex-wrap gap-x-4 text-muted text-note empty:hidden [&_b]:font-semibold [&_b]:text-ink">
        {span && (
          <span>
            Temperatura <b>{span}</b>
          </span>
        )}
        {rain !== undefined && (
          <span>
            Lluvia <b>{rain === 0 ? 'Sin lluvia prevista' : t('card.up_to', { percent: Math.round(rain) })}</b>
          </span>
        )}
      </p>
      <ScrollBox label={HEADING} className="rounded-control [scrollbar-width:none]">
        <ul ref={strip} lang="es" className="flex w-max gap-2">
          {hours.map((hour, index) => (
            <HourTile key={index} hour={hour} />
          ))}
        </ul>
      </ScrollBox>
    </CardFrame>
  )
}
