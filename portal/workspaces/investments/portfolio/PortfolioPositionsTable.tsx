/*
 * Lists the holdings of one currency in a table whose names are buttons that open the details. The
 * screen uses it as a view of its own and inside the summary, so it measures its own box instead
 * of relying on the window. That width goes to `moveMainColumnFirst`, together with the columns,
 * to arrange them around the reported value.
 */
import { useElementWidth } from '#base/useElementSize.ts'
import type { PortfolioGroup, PortfolioPosition } from '#core/api/portfolioRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ArrowUpRightIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { moveMainColumnFirst } from '#workspaces/shared/analytics/tables/moveMainColumnFirst.ts'
import { PortfolioShareBar } from '../PortfolioShareBar.tsx'

/**
 * Applies to the width of the table's box, which can be much narrower than the window.
 */
const MIN_WIDTH_FOR_ALL_COLUMNS = 880

/**
 * Only an absent figure counts as missing, so a quantity of zero is still shown as a number. Eight
 * is the maximum number of decimals, and shorter numbers are not padded with zeros.
 */
const formatWithAllDecimals = (figure: number | null) => (figure == null ? MISSING : formatNumber(figure, 8))

/** A column. Its `key` is also the field by which the table is sorted. */
type Column = DataTableColumn<PortfolioPosition> & { key: keyof PortfolioPosition }

type Props = { group: PortfolioGroup; onOpen: (holding: PortfolioPosition) => void }

export function PortfolioPositionsTable({ group, onOpen }: Props) {
  // `box` has to be attached to the element around the table, or there is no width to measure.
  const [box, width] = useElementWidth()
  const columns: Column[] = [
    {
      key: 'nombre',
      header: 'Inversión',
      // The whole cell is a button, so a holding can be opened with the keyboard, and the focus
      // has a place to return to when the dialog closes. Its content uses spans because a button
      // may not contain block elements.
      render: (holding) => (
        <button type="button" onClick={() => onOpen(holding)} className="group block min-w-32 rounded-sm text-left">
          <span className="font-semibold group-hover:text-accent">
            {holding.nombre}
            {/* Keep the icon on the same line as the last word of the name. */}
            <span className="whitespace-nowrap print:hidden">
              {'\u00A0'}
              <ArrowUpRightIcon className="inline size-3.5 text-muted" />
            </span>
          </span>
          <span className="block text-caption text-muted">{holding.clase}</span>
        </button>
      ),
    },
    { key: 'cuenta', header: 'Cuenta', render: ({ cuenta }) => <PlatformName name={cuenta} size={18} /> },
    { key: 'cantidad', header: 'Cantidad', align: 'right', render: ({ cantidad }) => formatWithAllDecimals(cantidad) },
    { key: 'precio', header: 'Precio', align: 'right', render: ({ precio }) => formatWithAllDecimals(precio) },
    {
      key: 'valor',
      header: 'Valor informado',
      align: 'right',
      // The currency comes from the group, which holds a single currency.
      render: ({ valor }) => <span className="font-semibold">{formatCents(valor, group.moneda)}</span>,
    },
    {
      key: 'peso',
      header: 'Participación',
      align: 'right',
      // `peso` is already a percentage, so 5 means 5 % and must not be multiplied by 100. A share
      // of zero still gets a bar, and only an absent one is shown as missing.
      render: ({ nombre, peso }) =>
        peso == null ? (
          MISSING
        ) : (
          <PortfolioShareBar label={nombre} percent={peso} text={`${formatNumber(peso, 1)} %`} />
        ),
    },
    { key: 'fecha', header: 'Fecha de la fuente', tabular: true, render: ({ fecha }) => formatDate(fecha) },
  ]
  // Sorting uses the stored field and not the rendered text. Amounts therefore compare as numbers,
  // and dates such as "2026-06-18" fall in calendar order even when compared as text.
  const sortable = columns.map((column) => ({ ...column, sort: (holding: PortfolioPosition) => holding[column.key] }))
  return (
    <div ref={box}>
      <DataTable
        label={`Inversiones en ${group.moneda}`}
        stickyFirst
        columns={moveMainColumnFirst(sortable, width, ({ key }) => key === 'valor', MIN_WIDTH_FOR_ALL_COLUMNS)}
        rows={group.posiciones}
        rowKey={({ id }) => id}
      />
    </div>
  )
}
