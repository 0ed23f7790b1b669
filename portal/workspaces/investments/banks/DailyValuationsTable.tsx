/*
 * Lists the daily valuations in `historial`, in the order in which they arrive. The wrapping box
 * is measured, and its width goes with the columns to `moveMainColumnFirst`, which treats the
 * valuation as the main column. So the layout depends on the room the table has, not on the
 * window.
 */
import { useElementWidth } from '#base/useElementSize.ts'
import type { DailyValuation, InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { Platform, TABLE_EDGES } from '#workspaces/shared/analytics/tables/cells.tsx'
import { moveMainColumnFirst } from '#workspaces/shared/analytics/tables/moveMainColumnFirst.ts'
import { formatFundUnits, useInvestmentTexts } from './investmentLabels.ts'

const MIN_WIDTH_FOR_ALL_COLUMNS = 720

export function DailyValuationsTable({
  data: { historial, moneda_activa: currency },
}: {
  data: InvestmentsWorkspaceData
}) {
  const t = useInvestmentTexts()
  // `box` has to stay on the element around the table, since `width` is measured there.
  const [box, width] = useElementWidth()
  const columns: Array<DataTableColumn<DailyValuation>> = [
    { key: 'fecha', header: t('an.date'), tabular: true, render: ({ fecha }) => formatDate(fecha) },
    {
      key: 'banco',
      header: t('invest.bank'),
      render: ({ platform, banco_nombre }) => <Platform code={platform} name={banco_nombre} />,
    },
    { key: 'fondo', header: t('invest.fund'), truncate: 320, render: ({ fondo }) => fondo },
    {
      key: 'cuotapartes',
      header: t('invest.units'),
      align: 'right',
      render: (day) => formatFundUnits(day.cuotapartes),
    },
    {
      key: 'precio',
      header: t('invest.price_head'),
      align: 'right',
      render: (day) => formatFundUnits(day.valor_cuotaparte),
    },
    {
      key: 'valor',
      header: t('invest.valuation'),
      align: 'right',
      // The amount is written in the workspace's active currency, so the rows must all be in that
      // currency.
      render: ({ valor }) => <span className="font-semibold">{formatMoney(valor, currency)}</span>,
    },
  ]
  // The row key ends with the index, so two entries with the same date, platform and fund still
  // get different keys.
  return (
    <div ref={box}>
      <DataTable
        label={t('invest.tab_historial')}
        stickyFirst
        rows={historial}
        rowKey={({ fecha, platform, fondo }, index) => [fecha, platform, fondo, index].join('|')}
        empty={t('invest.no_log')}
        className={TABLE_EDGES}
        columns={moveMainColumnFirst(columns, width, ({ key }) => key === 'valor', MIN_WIDTH_FOR_ALL_COLUMNS)}
      />
    </div>
  )
}
