import type { ExampleMatch, ExampleMovement } from '#core/api/bankAccountingRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { SourceBadge } from '../comparison/SourceBadge.tsx'
import { SIDES, type SideLabels } from '../movements.ts'
import type { FormatRunTotal } from '../run/useMovementPages.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

const LabeledLine = ({ name, value }: { name: string; value?: string | null }) => value && <p>{`${name}: ${value}`}</p>

function PaymentMediumNote({ row }: { row: ExampleMovement }) {
  const t = useReconciliationTexts()
  return <LabeledLine name={t.pair('Medio de pago', 'Payment medium')} value={row.medio || row.marca} />
}

function ExampleMovementDetails({ row, formatTotal }: { row: ExampleMovement; formatTotal: FormatRunTotal }) {
  const t = useReconciliationTexts()
  return (
    <li className="flex flex-wrap justify-between gap-x-3">
      <div className="min-w-0 flex-1 basis-36 text-caption text-muted">
        <p className="text-compact text-ink">{row.concepto || t.pair('Movimiento', 'Transaction')}</p>
        <PaymentMediumNote row={row} />
        <p>{formatDate(row.fecha)}</p>
        <LabeledLine name={t.pair('Referencia', 'Reference')} value={row.referencia} />
        <LabeledLine name={t.pair('Comprobante en tu sistema', 'System document')} value={row.asiento} />
      </div>
      <span className="figures font-semibold">{formatTotal(row.importe)}</span>
    </li>
  )
}

type Props = { example: ExampleMatch; labels: SideLabels; sales: boolean; formatTotal: FormatRunTotal }

export function RuleExample({ example, labels, sales, formatTotal }: Props) {
  const t = useReconciliationTexts()
  return (
    <>
      <p>
        {example.confirmado
          ? t.pair('Esta coincidencia ya fue confirmada.', 'This match has already been confirmed.')
          : t.pair('Esta coincidencia todavía espera revisión.', 'This match still awaits review.')}
      </p>
      <div className="grid @2xl:grid-cols-2 grid-cols-1 gap-2">
        {SIDES.map((side) => {
          const rows = example[side] ?? []
          return (
            <div key={side} className="space-y-2 rounded-control bg-soft p-3">
              <div className="font-semibold">
                <SourceBadge label={labels[side]} rows={rows} side={side} sales={sales} />
              </div>
              <ul className="space-y-2">
                {rows.map((row) => (
                  <ExampleMovementDetails key={row.id} row={row} formatTotal={formatTotal} />
                ))}
              </ul>
              {rows.length < (example[`cantidad_${side}`] ?? 0) && (
                <p className="text-caption text-muted">
                  {t.pair(
                    'Mostramos los primeros movimientos. Podés verlos todos en Coincidencias.',
                    'Showing the first transactions. All are available in Matches.',
                  )}
                </p>
              )}
            </div>
          )
        })}
      </div>
    </>
  )
}
