import type { AccountSide, CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import type { CsvFile } from '#workspaces/shared/analytics/record/exports.ts'
import type { AccountTexts } from './accountTexts.ts'

export const createAccountsCsv = (
  rows: CurrentAccountRow[],
  side: AccountSide,
  currency: string,
  t: AccountTexts,
): CsvFile => ({
  name: `cuentas-corrientes-${side}-${currency}.csv`,
  dialect: 'commaPoint',
  lines: [
    [
      t('cc.csv_name'),
      'CUIT',
      t('an.currency'),
      t('cc.billed_clientes'),
      t('cc.csv_paid'),
      t('cc.balance'),
      t('cc.overdue'),
      t('cc.csv_open'),
    ],
    ...rows.map((row) => [
      row.nombre,
      row.cuit,
      row.moneda,
      row.facturado,
      row.cobrado,
      row.saldo,
      row.vencido,
      row.pendientes,
    ]),
  ],
})
