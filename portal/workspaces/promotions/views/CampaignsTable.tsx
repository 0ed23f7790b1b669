/*
 * Shows campaign sales, settlements and charges as a table with one row per record, named after
 * its platform. The cells are display only, as no pick handler is passed.
 */
import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type { CampaignRow } from '#core/api/promotionRecords.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { formatCost, usePromotionsTexts } from '../promotionsTexts.ts'

export function CampaignsTable({ rows, seesCosts }: { rows: CampaignRow[]; seesCosts: boolean }) {
  const t = usePromotionsTexts()
  // A missing count is shown as 0, while missing amounts reach their formatter as null.
  const formatCount = (value: Figure) => formatNumber(value ?? 0)
  // The two platform keys are excluded because they hold text, and format expects a figure.
  const figureColumn = (
    header: string,
    key: Exclude<keyof CampaignRow, 'plataforma' | 'plataforma_nombre'>,
    format: (value: Figure) => string,
  ): BreakdownColumn<CampaignRow> => ({
    key,
    header,
    render: (row) => format(row[key]),
  })
  // BreakdownTable works with named groups, so each row gets the platform's code and name as clave
  // and nombre.
  return (
    <BreakdownTable<NamedGroup & CampaignRow>
      label={t('promo.tab_campanas')}
      rows={rows.map((row) => ({ ...row, clave: row.plataforma, nombre: row.plataforma_nombre }))}
      columns={[
        {
          key: 'nombre',
          header: t('an.platform'),
          render: ({ clave, nombre }) => <Platform code={clave} name={nombre} />,
        },
        figureColumn(t('promo.campaign_sales'), 'ventas_campana', formatCount),
        figureColumn(t('promo.campaign_gross'), 'bruto_campana', formatMoney),
        figureColumn(t('promo.campaign_settlements'), 'liquidaciones_campana', formatCount),
        {
          ...figureColumn(t('promo.campaign_charge'), 'cargo_campana', formatCost),
          main: true,
          // Ties the charge column to the cost permission. The render below replaces the one from
          // figureColumn to make the charge bold.
          when: () => seesCosts,
          render: (row) => <span className="font-semibold">{formatCost(row.cargo_campana)}</span>,
        },
      ]}
      empty={t('promo.no_groups')}
    />
  )
}
