import { ChartLineIcon, TrendDownIcon } from '#locale/brivokUiIcons.ts'
import { formatPercent } from '#locale/formatNumbers.ts'

type Maybe = number | null | undefined

/** Returns a text like "12,5%", for screens that show no space before the percent sign. */
export const formatPercentWithoutSpace = (value: Maybe, digits: number) =>
  formatPercent(value, digits).replace(' %', '%')

/** Returns a text like "+12,5%". Zero has no plus sign. */
export const formatSignedPercent = (value: Maybe, digits: number) =>
  `${value != null && value > 0 ? '+' : ''}${formatPercentWithoutSpace(value, digits)}`

const GAIN = { tone: 'ok', className: 'text-ok', icon: ChartLineIcon } as const
const LOSS = { tone: 'bad', className: 'text-bad', icon: TrendDownIcon } as const
const UNKNOWN = { tone: undefined, className: 'text-muted', icon: ChartLineIcon } as const

/** Returns the color and icon for a result or a change. Zero counts as a gain. */
export const gainOrLossStyle = (value: Maybe) => (value == null ? UNKNOWN : value < 0 ? LOSS : GAIN)
