import type { ReactNode } from 'react'
import type { Figure } from '#core/api/analyticRecords.ts'
import { PlatformBadge, PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatPercent } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

/** For a table that fills its card from edge to edge. Aligns the outer columns with the titles of other cards. */
export const TABLE_EDGES =
  '@container @lg:[&_tr:not(.table-detail)>:first-child]:pl-4.5 @lg:[&_tr:not(.table-detail)>:last-child]:pr-4.5'

/**
 * Shows a rate that was calculated from the gross amount. A second line says so, because users could take it for the
 * agreed rate.
 */
export function RateOnGross({ rate }: { rate: Figure }) {
  const t = useTexts(analyticsTexts)
  return <TwoLines secondLine={rate != null && t('an.on_gross')}>{formatPercent(rate)}</TwoLines>
}

/** Shows a platform with its logo, or with its initials if there is no logo. */
export function Platform({ code, name, size }: { code: string; name: string; size?: number }) {
  return (
    <PlatformName platform={code} name={name} size={size} fallback={platformInitials(name)} className="align-top" />
  )
}

type PlatformLinesProps = { code: string; name: string; secondLine?: ReactNode; children?: ReactNode }

/** Shows a platform's logo before two lines of text. The first is the platform's name by default. */
export const PlatformLines = ({ code, name, secondLine, children }: PlatformLinesProps) => (
  <div className="flex items-center gap-2">
    <PlatformBadge platform={code} size={22} fallback={platformInitials(name)} />
    <TwoLines secondLine={secondLine}>{children ?? name}</TwoLines>
  </div>
)

/** Returns a tag with the name of a payment card, or nothing if the card is unknown. */
export const renderPaymentCardTag = (card: string | null) => card && <Pill className="h-4.5 px-1.5">{card}</Pill>

/** A tag that tells the user that a click on the row filters the workspace by this row. */
export function FilterTag() {
  const t = useTexts(analyticsTexts)
  return (
    <Pill className="@max-lg:hidden font-medium in-[tr:is(:hover,:focus-visible)]:bg-accent-soft in-[tr:is(:hover,:focus-visible)]:text-accent print:hidden">
      {t('an.filter')}
    </Pill>
  )
}
