/*
 * Summarizes the fee audit in four tiles: audited volume, fees charged against fees agreed,
 * overcharge and punctual payment. The figures come ready from the report, so the component just
 * formats them and chooses the warning styles. Amounts are in cents and go through `formatCents`.
 */
import { asNumber } from '#base/values.ts'
import type { FeeSlaReport } from '#core/api/periodCloseRecords.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { AlertCircleIcon, ClockIcon, ConfirmIcon, CreditCardIcon, ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'

export function FeeTiles({ report }: { report: FeeSlaReport }) {
  const t = useReconciliationTexts()
  // If this is undefined, the tile shows `MISSING` instead of a misleading 0%. A value of 96.5
  // shows as "96.5%" and 100 as "100.0%".
  const inTime = asNumber(report.cumplimientoSlaPct)
  // The keys match the placeholders `{n}` and `{amount}` in the detail of the last tile.
  const late = { n: report.cantidadDemoradas, amount: formatCents(report.capitalDemoradoCentavos) }
  // The overcharge tile turns red above 0 cents and is green with a confirming icon otherwise. The
  // SLA tile turns amber by the number of delayed settlements, not by the percentage, so one delay
  // is enough; with 0, the spread adds no props.
  return (
    <div className="grid @4xl:grid-cols-4 grid-cols-2 gap-4 max-sm:gap-2">
      <StatTile
        icon={CreditCardIcon}
        label={t.pair('Volumen auditado', 'Audited volume')}
        value={formatCents(report.brutoTotalCentavos)}
        detail={t.pair(
          '{n} {n|liquidación|liquidaciones} · {agreed} con contrato',
          '{n} {n|settlement|settlements} · {agreed} with contract',
          {
            n: formatCount(report.totalLiquidaciones, t),
            agreed: report.conContrato,
          },
        )}
      />
      <StatTile
        icon={ReceiptIcon}
        label={t.pair('Comisiones reales vs pactadas', 'Actual vs contractual fees')}
        value={formatCents(report.comisionRealTotalCentavos)}
        detail={t.pair('Pactado: {amount}', 'Expected: {amount}', {
          amount: formatCents(report.comisionEsperadaTotalCentavos),
        })}
      />
      <StatTile
        label={t.pair('Sobrecargo detectable', 'Detected overcharge')}
        value={formatCents(report.sobrecargoTotalCentavos)}
        detail={t.pair(
          '{n} {n|liquidación|liquidaciones} fuera de tarifa',
          '{n} overcharged {n|settlement|settlements}',
          {
            n: report.cantidadSobrecargos,
          },
        )}
        {...(report.sobrecargoTotalCentavos > 0
          ? { icon: AlertCircleIcon, tone: 'red', valueClassName: 'text-bad', className: 'bg-bad-soft/60' }
          : { icon: ConfirmIcon, tone: 'green' })}
      />
      <StatTile
        icon={ClockIcon}
        label={t.pair('Cumplimiento SLA (T+N)', 'SLA compliance (T+N)')}
        value={inTime === undefined ? MISSING : `${inTime.toFixed(1)}%`}
        detail={t.pair('{n} {n|demorada|demoradas} · {amount}', '{n} delayed · {amount}', late)}
        {...(report.cantidadDemoradas > 0 && { tone: 'amber', className: 'bg-warn-soft/60' })}
      />
    </div>
  )
}
