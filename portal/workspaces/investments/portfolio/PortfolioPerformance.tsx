/*
 * Shows how the investments in one currency performed: three tiles for the result, the deposits
 * and the withdrawals, then a table of the other reported figures. Nothing is calculated here. All
 * amounts are read from `rendimiento` in cents and formatted in the currency of the group.
 */
import type { PortfolioGroup } from '#core/api/portfolioRecords.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { CollectionsIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { PortfolioTile, ResultTile, ThreeTiles } from './portfolioParts.tsx'

/**
 * These are the rows of the table, in the order shown. `as const` keeps each `field` a literal
 * type, which allows it to index `rendimiento` below.
 */
const REPORTED_FIGURES = [
  { field: 'inicio', concept: 'Valor al inicio' },
  { field: 'final', concept: 'Valor al cierre' },
  { field: 'ingresos', concept: 'Ingresos cobrados' },
  { field: 'gastos', concept: 'Gastos informados' },
] as const

/**
 * A reported `motivo` takes the place of the standard explanation under the result. Only null or
 * undefined brings the standard text back.
 */
export function PortfolioPerformance({ group: { moneda: currency, rendimiento } }: { group: PortfolioGroup }) {
  return (
    <>
      <ThreeTiles>
        <ResultTile
          label="Resultado del período"
          cents={rendimiento.resultado}
          currency={currency}
          detail={rendimiento.motivo ?? 'Variación después de descontar aportes y retiros.'}
        />
        <PortfolioTile
          label="Aportes"
          icon={CollectionsIcon}
          tone="accent"
          cents={rendimiento.aportes}
          currency={currency}
        />
        <PortfolioTile label="Retiros" icon={WalletIcon} cents={rendimiento.retiros} currency={currency} />
      </ThreeTiles>
      <DataTable
        label={`Rendimiento en ${currency}`}
        rows={REPORTED_FIGURES}
        rowKey={({ field }) => field}
        columns={[
          { key: 'concepto', header: 'Concepto', render: ({ concept }) => concept },
          {
            key: 'importe',
            header: currency,
            align: 'right',
            // A row holds just the name of its figure, so the amount is looked up when the cell is
            // rendered.
            render: ({ field }) => formatCents(rendimiento[field], currency),
          },
        ]}
      />
    </>
  )
}
