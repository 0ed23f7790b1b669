/*
 * Renders the top of the taxes page: a card for each figure in `TILES`, followed by the strip of
 * alerts. A tile's `field` is the key to everything on its card: the amount, its share of the
 * gross and the amount of the previous period. The summary comes from the caller, and nothing is
 * fetched or stored here.
 */
import { memo } from 'react'
import type { TaxesSummary, TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import { CollectionsIcon, CreditCardIcon, Squares2X2Icon, TaxesIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { PeriodDeltaBadge } from '#workspaces/shared/analytics/figures/PeriodDeltaBadge.tsx'
import { type TaxesTexts, useTaxesTexts } from './taxesTexts.ts'

/**
 * The order is that of the cards. A null `hint` means that the text is built by `settledHint` from
 * the summary.
 */
const TILES = [
  { field: 'total_descontado', label: 'taxes.total', icon: CollectionsIcon, hint: null },
  { field: 'retenciones_percepciones', label: 'taxes.withheld', icon: TaxesIcon, hint: 'taxes.withheld_hint' },
  { field: 'iva_credito', label: 'taxes.iva', icon: Squares2X2Icon, hint: 'taxes.iva_hint' },
  { field: 'comisiones_financiero', label: 'taxes.comisiones', icon: CreditCardIcon, hint: 'taxes.fees_hint' },
] as const

/**
 * With a gross of 1.000 and one settlement, the text gives both. If the gross is null, it gives
 * only the number of settlements. A gross of 0 is a known amount and is still shown.
 */
function settledHint({ bruto_liquidado: gross, liquidaciones: count }: TaxesSummary, t: TaxesTexts) {
  const n = formatNumber(count)
  if (gross != null) return t('taxes.on_settled', { amount: formatMoney(gross), n })
  return t('taxes.settlements', { n })
}

/** Memoized, so that typing or opening a row does not re-render the overview. */
export const TaxesOverview = memo(function TaxesOverview({ data: { resumen, alertas } }: { data: TaxesWorkspaceData }) {
  const t = useTaxesTexts()
  return (
    <>
      <FigureCards stacked>
        {TILES.map(({ field, label, icon, hint }) => {
          // The share of the total has a name of its own, `pct_bruto`. The others add `_pct` to
          // the field, so `iva_credito` reads `iva_credito_pct`. A null share is left out below,
          // but 0 is shown.
          const share = resumen[field === 'total_descontado' ? 'pct_bruto' : (`${field}_pct` as const)]
          return (
            <FigureCard
              key={field}
              label={t(label)}
              icon={icon}
              tone={field === 'retenciones_percepciones' ? 'accent' : undefined}
              value={formatMoney(resumen[field])}
              badge={
                <PeriodDeltaBadge current={resumen[field]} previous={resumen.anterior?.[field]} upIsGood={false} />
              }
              side={share != null && t('taxes.of_gross', { share: formatPercent(share) })}
              hint={hint ? t(hint) : settledHint(resumen, t)}
            />
          )
        })}
      </FigureCards>
      <AlertStrip
        alerts={alertas}
        figureOf={({ importe, cantidad }) =>
          formatMoney(importe, null, t('taxes.entries', { n: formatNumber(cantidad) }))
        }
      />
    </>
  )
})
