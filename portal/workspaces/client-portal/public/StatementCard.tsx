import { joinWithDots } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { StatementLine } from '../records.ts'
import { IconTitle } from './IconTitle.tsx'

const formatTotal = ({ totalCentavos, moneda }: StatementLine) => centsToMoney(totalCentavos, moneda)
const formatOpenBalance = ({ saldoCentavos, moneda }: StatementLine) => centsToMoney(saldoCentavos, moneda)

const COLUMNS: Columns<StatementLine> = [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
  {
    key: 'voucher',
    header: 'Comprobante',
    render: ({ numero, tipo }) => <TwoLineCell secondLine={tipo}>{numero}</TwoLineCell>,
  },
  { key: 'state', header: 'Estado', render: ({ estado }) => <Pill>{estado}</Pill> },
  { key: 'total', header: 'Total', align: 'right', render: formatTotal },
  {
    key: 'open',
    header: 'Saldo',
    align: 'right',
    render: (line) => <span className="text-muted">{formatOpenBalance(line)}</span>,
  },
]

const NARROW_COLUMNS: Columns<StatementLine> = [
  {
    key: 'voucher',
    header: 'Comprobante',
    render: ({ numero, tipo, fecha, estado }) => (
      <div className="wrap-anywhere whitespace-normal">
        <TwoLineCell secondLine={joinWithDots(tipo, formatDate(fecha))}>{numero}</TwoLineCell>
        <Pill className="mt-1">{estado}</Pill>
      </div>
    ),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (line) => <TwoLineCell secondLine={`Saldo ${formatOpenBalance(line)}`}>{formatTotal(line)}</TwoLineCell>,
  },
]

export const StatementCard = ({ lines }: { lines: StatementLine[] }) => (
  <TitledCard title={<IconTitle icon={DocumentTextIcon}>Estado de cuenta ({lines.length})</IconTitle>}>
    {lines.length ? (
      <RecordTable label="Estado de cuenta" rows={lines} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />
    ) : (
      <EmptyState>Todavía no hay comprobantes registrados en esta cuenta.</EmptyState>
    )}
  </TitledCard>
)
