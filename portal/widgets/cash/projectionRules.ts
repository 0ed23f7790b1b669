import type { CashBucket, TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import { formatDate, formatDateRange } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { financeTexts } from '#locale/texts/finance.ts'
import type { Translator } from '#locale/translate.ts'
import type { ValueFormat } from '../valueFormats.ts'

/** Formats an amount in pesos. The projection is in pesos in every region. */
export const formatPesos: ValueFormat = (amount) => formatMoney(amount, 'ARS')

export const hasBalance = (caja: TreasuryProjectionData) => caja.saldo_inicial != null

export const formatBucketDates = ({ agrupar }: TreasuryProjectionData, { desde, hasta }: CashBucket) =>
  agrupar === 'semana' ? formatDateRange(desde, hasta) : formatDate(desde)

export function createProjectionCsv(caja: TreasuryProjectionData, t: Translator<typeof financeTexts>) {
  const rows = [
    [t('cash.csv_from'), t('cash.csv_to'), t('f.in'), t('f.out'), t('cash.csv_net'), t('f.balance')],
    ...caja.tramos.map(({ desde, hasta, entradas, salidas, neto, saldo }) => [
      desde,
      hasta,
      entradas,
      salidas,
      neto,
      saldo,
    ]),
  ]
  return {
    name: `tesoreria-${caja.horizonte}d-${caja.agrupar}.csv`,
    content: formatCsv(hasBalance(caja) ? rows : rows.map((row) => row.slice(0, -1)), 'comma'),
  }
}
