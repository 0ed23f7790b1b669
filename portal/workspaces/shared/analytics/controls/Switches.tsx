import type { ReactNode } from 'react'
import type { Figure } from '#core/api/analyticRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

export type View<Value> = { value: Value; label: string; icon?: Icon; count?: number; amount?: Figure; note?: string }

const AMOUNT_BELOW_LABEL = '@lg:@max-3xl:*:h-11 @lg:@max-3xl:*:flex-col @lg:@max-3xl:*:gap-0'

/** Reduces the padding, so that seven views fit into two rows on a phone. */
const CLOSE_TOGETHER = 'max-sm:*:px-1 max-[374px]:*:text-caption'

type Choice<Value> = { value: Value | undefined; onChange: (value: Value) => void }

/** Switches between views, or between a few other options that the `label` names. */
export function ViewSwitch<Value extends string>(props: Choice<Value> & { views: Array<View<Value>>; label?: string }) {
  const t = useTexts(analyticsTexts)
  const hasAmounts = props.views.some(({ amount }) => amount != null)
  const className = classNames(hasAmounts && AMOUNT_BELOW_LABEL, props.views.length > 6 && CLOSE_TOGETHER)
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
  /** The amount in each currency, shown beside its code. */
  amountOf?: (code: string) => Figure | undefined
  /** The number of records in a currency, shown if its amount is missing. */
  countOf?: (code: string) => number | undefined
}

/**
 * Switches between currencies. It is hidden if there is only one. `value` must be the currency of the displayed
 * figures, not a currency that is still loading.
 */
export function CurrencySwitch({ currencies, amountOf, countOf, ...choice }: CurrencyProps) {
  const t = useTexts(analyticsTexts)
  if (currencies.length < 2) return null
  // Remove the currency code that `formatMoney` adds to foreign amounts, because the button already shows it.
  const noteOf = (code: string) => amountOf && formatMoney(amountOf(code), code).replace(code, '').trim()
  const views = currencies.map((code) => ({
    value: code,
    label: code,
    ...(countOf && amountOf?.(code) == null ? { count: countOf(code) } : { note: noteOf(code) }),
  }))
  return <ViewSwitch {...choice} label={t('an.currency')} views={views} />
}

/** A row of controls. `lead` is at the left and the others are at the right, or below `lead` in a narrow container. */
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
