import type { ReactNode } from 'react'
import type { Figure } from '#core/api/analyticRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

export type View<Value> = { value: Value; label: string; icon?: Icon; count?: number; amount?: Figure; note?: string }

const AMOUNT_UNDER = '@lg:@max-3xl:*:h-11 @lg:@max-3xl:*:flex-col @lg:@max-3xl:*:gap-0'

/** On a telephone seven views take two even rows; a little wider, the last would stand alone in a third. */
const CLOSE_TOGETHER = 'max-sm:*:px-1 max-[374px]:*:text-caption'

type Choice<Value> = { value: Value | undefined; onChange: (value: Value) => void }

/** Also for any other choice of a few, under its own `label`. */
export function ViewSwitch<Value extends string>(props: Choice<Value> & { views: Array<View<Value>>; label?: string }) {
  const t = useTexts(analyticsTexts)
  const hasAmounts = props.views.some(({ amount }) => amount != null)
  const className = classNames(hasAmounts && AMOUNT_UNDER, props.views.length > 6 && CLOSE_TOGETHER)
  return (
    <Segments label={props.label ?? t('an.view')} roomy className={className}>
      {props.views.map(({ value, label, icon: Icon, count, amount, note }) => (
        <Segment key={value} pressed={value === props.value} onClick={() => props.onChange(value)}>
          {Icon && <Icon className="@max-2xl:hidden" />}
          {label} {count !== undefined && <span className="figures text-caption">{formatNumber(count)}</span>}
          {amount != null && <span className="figures text-caption">{formatMoney(amount)}</span>}
          {note && <span className="figures font-semibold">{note}</span>}
        </Segment>
      ))}
    </Segments>
  )
}

type CurrencyProps = Choice<string> & {
  currencies: readonly string[]
  /** What is held in each, shown beside its code. */
  amountOf?: (code: string) => Figure | undefined
  /** How many records it has, shown where that amount is missing. */
  countOf?: (code: string) => number | undefined
}

/** Nothing for a single currency. Give it the currency of the figures in sight, not the one just asked for. */
export function CurrencySwitch({ currencies, amountOf, countOf, ...choice }: CurrencyProps) {
  const t = useTexts(analyticsTexts)
  if (currencies.length < 2) return null
  // A foreign amount is written with its code, which the button has already.
  const noteOf = (code: string) => amountOf && formatMoney(amountOf(code), code).replace(code, '').trim()
  const views = currencies.map((code) => ({
    value: code,
    label: code,
    ...(countOf && amountOf?.(code) == null ? { count: countOf(code) } : { note: noteOf(code) }),
  }))
  return <ViewSwitch {...choice} label={t('an.currency')} views={views} />
}

/** A row of controls: the first stands at the left, the others at the right, or under it where room is short. */
export function Toolbar({ lead, children }: { lead: ReactNode; children?: ReactNode }) {
  return (
    <div className="flex flex-wrap items-center justify-between gap-2">
      {lead}
      <div className="flex min-w-0 @max-xl:basis-full flex-wrap items-center gap-2 empty:hidden @max-xl:*:grow">
        {children}
      </div>
    </div>
  )
}
