import { Link } from 'react-router'
import { buttonVariants } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowRightIcon, CheckIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { changeTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import type { AppliedChange } from '../cards/gatherAppliedChanges.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { ExpandableRows } from '../cards/parts/ExpandableRows.tsx'
import { changesHeading, changesWorkspaceLink, distinctChangeTitles } from './changesHeading.ts'
import { parseChangeSummary } from './parseChangeSummary.ts'

const renderTruncatedLine = (text: string, className = '') =>
  text && (
    <span title={text} className={`block truncate ${className}`}>
      {text}
    </span>
  )

type Props = {
  items: AppliedChange[]
  /** The number of changes that are visible while the list is folded. Those with payment details are always visible. */
  visibleCount?: number
  l: Language
}

export function AppliedChangesCard({ items, visibleCount = 5, l }: Props) {
  const t = textsIn(l, changeTexts)
  if (!items.length) return null
  const summaries = items.map((item) => ({ ...item, ...parseChangeSummary(item, l) }))
  const rows = summaries.map((row, index) => {
    // Show remarks only once if several invoices have the same.
    const isRepeated = (text: string) =>
      /^observaciones:/i.test(text) && summaries.slice(0, index).some((other) => other.paymentDetails.includes(text))
    return { ...row, paymentDetails: row.paymentDetails.filter((text) => !isRepeated(text)).join(' · ') }
  })
  // A new bank account that the user expects must not hide another one, to which the next payments would go.
  const alwaysVisible = rows.filter(({ paymentDetails }) => paymentDetails)
  const others = rows.filter(({ paymentDetails }) => !paymentDetails)
  const applied = items.filter(({ hecho }) => hecho).length
  const [alone, tagged] = [items.length === 1, distinctChangeTitles(items).length > 1]
  const link = changesWorkspaceLink(items, l)

  const renderRow = (
    { primary, titulo, paymentDetails, meta, amount, hecho }: (typeof rows)[number],
    index: number,
  ) => (
    <CardRow
      key={index}
      title={
        <span className="flex flex-wrap items-baseline gap-x-2">
          {renderTruncatedLine(primary || MISSING)}
          {tagged && titulo !== primary && renderTruncatedLine(titulo, 'font-medium text-caption text-muted')}
          {!hecho && <Pill tone="warn">{t('change.not_applied')}</Pill>}
        </span>
      }
      facts={
        (paymentDetails || (!alone && meta.length > 0)) && (
          <span className="flex flex-wrap gap-x-3">
            {paymentDetails && <span>{paymentDetails}</span>}
            {!alone && renderTruncatedLine(meta.join(' · '), 'min-w-0 flex-1 basis-24')}
          </span>
        )
      }
      figure={amount}
    />
  )

  return (
    <CardFrame
      icon={applied ? CheckIcon : ClockIcon}
      tone={applied ? 'ok' : 'accent'}
      title={changesHeading(items, l)}
      description={alone && rows[0]?.meta.join(' · ')}
      aside={
        <div className="flex flex-wrap items-center gap-2 empty:hidden">
          {applied > 0 && (
            <Pill tone="ok">
              <span className="size-1.25 rounded-full bg-current" />
              {t('change.count', { n: applied })}
            </Pill>
          )}
          {link && (
            <Link to={link.route} className={buttonVariants({ size: 'sm', className: 'rounded-full print:hidden' })}>
              {link.label}
              <ArrowRightIcon />
            </Link>
          )}
        </div>
      }
    >
      <ExpandableRows rows={[...alwaysVisible, ...others]} visibleCount={Math.max(visibleCount, alwaysVisible.length)}>
        {(shown) => <CardRows>{shown.map(renderRow)}</CardRows>}
      </ExpandableRows>
    </CardFrame>
  )
}
