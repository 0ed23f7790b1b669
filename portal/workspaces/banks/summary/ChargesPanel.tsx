import { joinWithDots } from '#base/text.ts'
import type { BankChargeLine } from '#core/api/bankRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TaxesIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { formatMovementCount } from '../bankLabels.ts'

const GROUPS = [
  { group: 'impuesto', sum: 'Impuestos', line: 'Impuesto / retención' },
  { group: 'iva', sum: 'IVA', line: 'IVA' },
  { group: 'comision', sum: 'Comisiones', line: 'Comisión' },
]

const chargeGroupLabel = ({ grupo }: BankChargeLine) => GROUPS.find(({ group }) => group === grupo)?.line ?? 'Comisión'

export function ChargesPanel({ lines, currency }: { lines: BankChargeLine[]; currency?: string }) {
  if (!lines.length) return null
  const sums = GROUPS.flatMap(({ group, sum }) => {
    const cents = lines.reduce((total, { grupo, importe }) => total + (grupo === group ? (importe ?? 0) : 0), 0)
    return cents ? `${sum}: ${formatCents(cents, currency)}` : []
  })
  return (
    <TitledCard
      title={
        <span className="flex items-center gap-2">
          <TaxesIcon className="text-muted" />
          Impuestos y cargos bancarios
        </span>
      }
      description="Retenciones, percepciones, IVA y comisiones del período seleccionado"
      action={sums.map((sum) => (
        <Pill key={sum} className="figures">
          {sum}
        </Pill>
      ))}
    >
      <ul className="grid @2xl:grid-cols-2 @7xl:grid-cols-3 grid-cols-1 gap-2 px-4.5 pt-1 pb-4.5">
        {lines.map((line) => (
          <li key={line.codigo} className="flex items-center gap-3 rounded-control bg-soft px-3 py-2.5">
            <div className="min-w-0 grow">
              <p title={line.nombre} className="line-clamp-2 font-semibold text-compact">
                {line.nombre}
              </p>
              <p className="text-caption text-muted">
                {joinWithDots(chargeGroupLabel(line), formatMovementCount(line.cantidad))}
              </p>
            </div>
            <p className="figures font-semibold text-compact">{formatCents(line.importe, currency)}</p>
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}
