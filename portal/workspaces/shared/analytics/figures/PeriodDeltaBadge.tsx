import { Pill } from '#core/ui/Pill.tsx'
import { ChartLineIcon, TrendDownIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { FigureTooltip } from './FigureTooltip.tsx'

/** The smallest change that is shown: 0.1 %. The tiny margin covers rounding errors, for example from 100 to 100.1. */
const MIN_CHANGE = 0.001 - 1e-12

type Props = {
  current: number | null | undefined
  previous: number | null | undefined
  /**
   * Whether a rise is good news. Set this to false for costs and taxes. Their absolute values are compared, because
   * some platforms report them as negative: from -200 to -100 is a fall.
   */
  upIsGood?: boolean
  /** The color of a change in the wrong direction. */
  worse?: 'neutral' | 'bad'
  /** Compares and shows absolute values. Set this if the figure beside the badge is shown without a sign too. */
  magnitudes?: boolean
  /** Whether the figure is an amount of money. Set this to false for a percentage. */
  moneyFormat?: boolean
  digits?: number
}

/** Shows the change since the previous period in percent. Renders nothing if it is unknown or below 0.1 %. */
export function PeriodDeltaBadge(props: Props) {
  const { current, previous, upIsGood = true, worse = 'neutral', magnitudes, moneyFormat = true, digits = 1 } = props
  const t = useTexts(analyticsTexts)
  if (current == null || !previous) return null
  const compared = magnitudes || !upIsGood ? Math.abs : Number
  const change = (compared(current) - compared(previous)) / Math.abs(previous)
  if (!Number.isFinite(change) || Math.abs(change) < MIN_CHANGE) return null

  const rises = change > 0
  const Trend = rises ? ChartLineIcon : TrendDownIcon
  const before = magnitudes ? Math.abs(previous) : previous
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
