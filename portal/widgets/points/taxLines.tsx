import type { Amount, WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import { formatCentsForInput, formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { formatSumsByCurrency, rowCurrency } from '../valueFormats.ts'

/** `source` has the currency for lines that do not name one. */
export type TaxLinesProps = { points: WidgetPoint[]; source?: WidgetSource; onPick?: (index: number) => void }

export const formatTaxRate = (percent?: Amount) =>
  percent == null ? MISSING : `${formatCentsForInput(percent * 100)}\u00a0%`

export const taxLineRate = (line: WidgetPoint) =>
  line.base_impuesto != null ? line.tasa_sobre_base : line.porcentaje_bruto

export const formatTaxLineAmount = (amount: Amount | undefined, line: WidgetPoint, source?: WidgetSource) =>
  formatMoney(amount, rowCurrency(line, source))

export function TaxTotal({ label, points, source }: TaxLinesProps & { label: string }) {
  const sums = formatSumsByCurrency(
    points.filter(({ valor }) => valor != null),
    ({ valor }) => valor ?? 0,
    (line) => rowCurrency(line, source),
  )
  return (
    <p className="mt-2 flex justify-between gap-3 border-t pt-2.5 font-semibold text-compact">
      {label}
      <span className="figures whitespace-pre text-right">{sums.join('\n') || MISSING}</span>
    </p>
  )
}
