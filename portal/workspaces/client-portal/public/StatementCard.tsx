import { useState } from 'react'
import { joinFacts } from '#base/text.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { useIsPrinting } from '#kit/table/useLongTable.ts'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { StatementLine } from '../records.ts'
import { IconTitle } from './IconTitle.tsx'

const total = ({ totalCentavos, moneda }: StatementLine) => centsToMoney(totalCentavos, moneda)
const open = ({ saldoCentavos, moneda }: StatementLine) => centsToMoney(saldoCentavos, moneda)

const COLUMNS: Columns<StatementLine> = [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
  {
    key: 'voucher',
    header: 'Comprobante',
    render: ({ numero, tipo }) => <TwoLineCell secondLine={tipo}>{numero}</TwoLineCell>,
  },
  { key: 'state', header: 'Estado', render: ({ estado }) => <Pill>{estado}</Pill> },
  { key: 'total', header: 'Total', align: 'right', render: total },
  { key: 'open', header: 'Saldo', align: 'right', render: (line) => <span className="text-muted">{open(line)}</span> },
]

const NARROW_COLUMNS: Columns<StatementLine> = [
  {
    key: 'voucher',
    header: 'Comprobante',
    render: ({ numero, tipo, fecha, estado }) => (
      <div className="wrap-anywhere whitespace-normal">
        <TwoLineCell secondLine={joinFacts(tipo, formatDate(fecha))}>{numero}</TwoLineCell>
        <Pill className="mt-1">{estado}</Pill>
      </div>
    ),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (line) => <TwoLineCell secondLine={`Saldo ${open(line)}`}>{total(line)}</TwoLineCell>,
  },
]

/**
 * Shows the statement. Settled vouchers are collapsed, so that long-standing customers can reach the form below without
 * scrolling. In print they are all shown.
 */
export function StatementCard({ lines }: { lines: StatementLine[] }) {
  const [unfolded, setUnfolded] = useState(false)
  const printing = useIsPrinting()
  const owed = lines.filter(({ saldoCentavos }) => saldoCentavos !== 0)
  const settled = lines.length - owed.length
  const shown = unfolded || printing ? lines : owed
  return (
    <TitledCard
      title={<IconTitle icon={DocumentTextIcon}>Estado de cuenta ({lines.length})</IconTitle>}
      action={
        settled > 0 && (
          <ActionButton aria-expanded={unfolded} onClick={() => setUnfolded(!unfolded)} className="print:hidden">
            {unfolded ? 'Ocultar lo saldado' : `Ver lo saldado (${settled})`}
          </ActionButton>
        )
      }
    >
      {shown.length ? (
        <RecordTable label="Estado de cuenta" rows={shown} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />
      ) : (
        <EmptyState>
          {settled ? 'Todo está saldado.' : 'Todavía no hay comprobantes registrados en esta cuenta.'}
        </EmptyState>
      )}
    </TitledCard>
  )
}
