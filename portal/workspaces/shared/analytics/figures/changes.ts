import { ChartLineIcon, TrendDownIcon } from '#locale/brivokUiIcons.ts'
import { formatPercent } from '#locale/formatNumbers.ts'

type Maybe = number | null | undefined

/** "12,5%", for the screens that write no blank before the sign. */
export const percentWithoutSpace = (value: Maybe, digits: number) => formatPercent(value, digits).replace(' %', '%')

/** "+12,5%"; zero has no sign. */
export const signedPercent = (value: Maybe, digits: number) =>
  `${value != null && value > 0 ? '+' : ''}${percentWithoutSpace(value, digits)}`

const GAIN = { tone: 'ok', className: 'text-ok', icon: ChartLineIcon } as const
const LOSS = { tone: 'bad', className: 'text-bad', icon: TrendDownIcon } as const
const UNKNOWN = { tone: undefined, className: 'text-muted', icon: ChartLineIcon } as const

/** How a result or a change is drawn. Breaking even counts as a gain. */
export const resultStyle = (value: Maybe) => (value == null ? UNKNOWN : value < 0 ? LOSS : GAIN)
