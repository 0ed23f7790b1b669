import { Pill } from '#core/ui/Pill.tsx'
import { ChartLineIcon, TrendDownIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { FigureTooltip } from './FigureTooltip.tsx'

/** A tenth of a per cent, less the hair by which floating point misses it from 100 to 100.1. */
const MIN_CHANGE = 0.001 - 1e-12

type Props = {
  current: number | null | undefined
  previous: number | null | undefined
  /** Off for costs and taxes. */
  upIsGood?: boolean
  /** The tone of a change in the wrong direction. */
  worse?: 'neutral' | 'bad'
  /** For figures that come with either sign: -200 to -100 is then a fall. */
  magnitudes?: boolean
  /** Off where the figure is itself a percentage. */
  moneyFormat?: boolean
  digits?: number
}

/** The change against the period before; nothing where there is none to speak of. */
export function PeriodDeltaBadge(props: Props) {
  const { current, previous, upIsGood = true, worse = 'neutral', magnitudes, moneyFormat = true, digits = 1 } = props
  const t = useTexts(analyticsTexts)
  if (current == null || !previous) return null
  const compared = magnitudes ? Math.abs : Number
  const before = compared(previous)
  const change = (compared(current) - before) / Math.abs(before)
  if (!Number.isFinite(change) || Math.abs(change) < MIN_CHANGE) return null

  const rises = change > 0
  const Trend = rises ? ChartLineIcon : TrendDownIcon
  const value = moneyFormat ? formatMoney(before) : formatPercent(before, digits)
  return (
    <FigureTooltip tip={t('an.previous', { value })} className="touch-target flex cursor-default rounded-full">
      <Pill tone={rises === upIsGood ? 'ok' : worse} className="figures">
        <Trend className="size-3.5" />
        <span>{`${rises ? '+' : '-'}${formatNumber(Math.abs(change) * 100, digits)} %`}</span>
      </Pill>
    </FigureTooltip>
  )
}
