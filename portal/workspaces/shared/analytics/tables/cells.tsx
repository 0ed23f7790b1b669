import type { ReactNode } from 'react'
import type { Figure } from '#core/api/analyticRecords.ts'
import { PlatformBadge, PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatPercent } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

/** For a table from edge to edge of a card: its outer columns line up with the titles of other cards. */
export const TABLE_EDGES =
  '@container @lg:[&_tr:not(.table-detail)>:first-child]:pl-4.5 @lg:[&_tr:not(.table-detail)>:last-child]:pr-4.5'

/** A rate that was worked out from the gross settled says so, lest it pass for one that was agreed. */
export function RateOnGross({ rate }: { rate: Figure }) {
  const t = useTexts(analyticsTexts)
  return <TwoLines secondLine={rate != null && t('an.on_gross')}>{formatPercent(rate)}</TwoLines>
}

/** A platform with its logo, or with its initials where we have none. */
export function Platform({ code, name, size }: { code: string; name: string; size?: number }) {
  return (
    <PlatformName platform={code} name={name} size={size} fallback={platformInitials(name)} className="align-top" />
  )
}

type PlatformLinesProps = { code: string; name: string; secondLine?: ReactNode; children?: ReactNode }

/** A platform's mark before two lines, of which one is usually its name. */
export const PlatformLines = ({ code, name, secondLine, children }: PlatformLinesProps) => (
  <div className="flex items-center gap-2">
    <PlatformBadge platform={code} size={22} fallback={platformInitials(name)} />
    <TwoLines secondLine={secondLine}>{children ?? name}</TwoLines>
  </div>
)

/** Says that a click on the row narrows the workspace to it. */
export function FilterTag() {
  const t = useTexts(analyticsTexts)
  return (
    <Pill className="@max-lg:hidden font-medium in-[tr:is(:hover,:focus-visible)]:bg-accent-soft in-[tr:is(:hover,:focus-visible)]:text-accent print:hidden">
      {t('an.filter')}
    </Pill>
  )
}
