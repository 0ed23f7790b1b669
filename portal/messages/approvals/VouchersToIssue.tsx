import { LockIcon, OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { approvalTexts } from '#locale/texts/agentWork.ts'
import { textsIn } from '#locale/translate.ts'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { type ParsedApproval, vouchersWithoutLinks } from './parseApproval.ts'

/**
 * Shows who is billed, how much, and that issuing is final. A long list scrolls, so that the totals stay next to the
 * buttons.
 */
export function VouchersToIssue({ approval, listId, l }: { approval: ParsedApproval; listId: string; l: Language }) {
  const t = textsIn(l, approvalTexts)
  const { vouchers, totals, state } = approval
  const formatAmount = ({ cents, currency }: (typeof totals)[number]) =>
    formatCents(cents, currency, t('approval.no_amount'))

  const renderCustomer = ({ customer, url }: (typeof vouchers)[number]) =>
    url ? (
      <a
        href={url}
        target="_blank"
        rel="noopener noreferrer"
        aria-label={t('approval.review_voucher', { customer })}
        className="hover:text-accent hover:underline"
      >
        {customer || MISSING}
        <OpenExternalIcon className="ml-1.5 inline size-3.5 align-[-2px] text-muted" />
      </a>
    ) : (
      customer || MISSING
    )

  return (
    <>
      <ScrollBox
        // When a voucher changes, show the list from its start again. The user may have read and scrolled past it.
        key={JSON.stringify(vouchersWithoutLinks(approval))}
        label={t('approval.to_issue')}
        className="-mx-4 -mt-4 -mb-3 max-h-[45vh] px-4 pt-4 pb-3"
      >
        <CardRows id={listId}>
          {vouchers.map((voucher, index) => (
            <CardRow
              key={index}
              title={renderCustomer(voucher)}
              facts={voucher.concepts.join(' · ') || t('approval.no_concept')}
              figure={formatAmount(voucher)}
              underFigure={voucher.state && <span className="whitespace-normal">{voucher.state}</span>}
            />
          ))}
        </CardRows>
      </ScrollBox>
      <dl className="-mx-4 space-y-1.5 border-line border-y bg-soft px-4 py-3 empty:hidden">
        {totals.map((total, index) => (
          <div key={index} className="flex flex-wrap items-baseline gap-x-4">
            <dt className="font-semibold">
              {t('approval.total')} <span className="font-medium text-caption text-muted">{total.currency}</span>
            </dt>
            <dd className="figures ml-auto font-bold text-heading">{formatAmount(total)}</dd>
          </div>
        ))}
      </dl>
      {state === 'pendiente' && (
        <p className="flex gap-2 text-compact leading-5">
          <LockIcon className="mt-0.5 size-4 text-warn" />
          {t('approval.final')}
        </p>
      )}
    </>
  )
}
