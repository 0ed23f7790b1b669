/*
 * Renders one card line that tells how far the bank statements reach and, if known, which share of
 * the payouts is matched. The day comes from `until` and the rest from the summary, whose bank
 * right also decides whether the link to the reconciliation page is shown.
 */
import { Link } from 'react-router'
import type { CollectionsWorkspaceData } from '#core/api/collectionRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { ArrowRightIcon, BuildingLibraryIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatPercent } from '#locale/formatNumbers.ts'
import { useCollectionsTexts } from '../collectionsTexts.ts'

type Props = { until: string | null; summary: CollectionsWorkspaceData['resumen'] }

/** Shows up to which day there are bank statements. Later payouts cannot have been matched yet. */
export function BankStatementLine({ until, summary }: Props) {
  const t = useCollectionsTexts()
  // The share is tested against null and not for truth, so a share of 0 is still shown as a
  // percentage. It appears only next to a day: if `until` is null, the text about missing bank
  // data replaces both.
  const share = summary.porcentaje_conciliado
  return (
    <Card className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1.5 px-4.5 py-2.5 text-compact max-sm:px-3">
      <div className="flex gap-2.5">
        <BuildingLibraryIcon className="mt-0.5 shrink-0 text-accent" />
        {until ? (
          <p>
            {t('collections.bank_through')} <b className="figures font-semibold">{formatDate(until)}</b>{' '}
            {share != null && (
              <span className="inline-block text-muted">
                {`· ${t('collections.matched_share', { share: formatPercent(share, 0) })}`}
              </span>
            )}
          </p>
        ) : (
          <p>{t('collections.no_bank')}</p>
        )}
      </div>
      {summary.puede_ver_conciliacion && (
        <Link
          to="/conciliacion"
          className="touch-target ml-auto flex items-center gap-1 rounded-sm font-semibold text-accent hover:underline print:hidden"
        >
          {t('collections.to_reconciliation')}
          <ArrowRightIcon className="size-3.5" />
        </Link>
      )}
    </Card>
  )
}
