/*
 * Turns a trial balance or a set of financial statements into an .xlsx download. Each export
 * function flattens its report into rows that start with the account's code and name, followed by
 * amounts in cents. Both then hand their tables to one shared function, which adds the title, the
 * columns and a file name that carries the period's dates.
 */
import type { BookPeriod, FinancialStatements, StatementLine, TrialBalance } from '#core/api/ledgerRecords.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { fileResponse } from '../../files/storedFiles.ts'
import { type Sheet, writeWorkbook } from '../../files/write/workbook.ts'
import type { Books } from './books.ts'

/**
 * `amounts` holds the headings of the cents columns. Each row needs two text cells and then one
 * amount per heading, in the same order, because cells and headings are matched only by position.
 */
type Table = { name: string; amounts: string[]; rows: Sheet['rows'] }

function workbookResponse({ legal }: Books, name: string, { desde, hasta }: BookPeriod, tables: Table[]) {
  const sheets = tables.map(
    ({ name, amounts, rows }): Sheet => ({
      name,
      rows,
      title: `${legal.nombre} · ${formatDateRange(desde, hasta)}`,
      columns: [
        ['Código', 12, 'text'],
        ['Cuenta', 48, 'text'],
        ...amounts.map((heading): Sheet['columns'][number] => [heading, 22, 'cents']),
      ],
    }),
  )
  return fileResponse({ name: `${name}-${desde}-${hasta}.xlsx`, bytes: new Uint8Array(writeWorkbook(sheets)) })
}

/** Exports the trial balance without account groups, which the sheet's total would count twice. */
export function exportTrialBalance(books: Books, report: TrialBalance) {
  const rows = report.filas
    .filter(({ imputable }) => imputable)
    .map((row) => [
      row.codigo,
      row.nombre,
      row.debeCentavos,
      row.haberCentavos,
      row.saldoDeudorCentavos,
      row.saldoAcreedorCentavos,
    ])
  const amounts = ['Debe', 'Haber', 'Saldo deudor', 'Saldo acreedor']
  return workbookResponse(books, 'sumas-y-saldos', report, [{ name: 'Sumas y saldos', amounts, rows }])
}

export function exportFinancialStatements(books: Books, report: FinancialStatements) {
  const { situacionPatrimonial: sheet, resultados } = report
  // Expenses are passed with sign -1, so an expense balance of 30000 is written as -30000 and
  // offsets the income on the same sheet.
  const rowsOf = (lines: StatementLine[], sign = 1) =>
    lines.map(({ codigo, nombre, saldoCentavos }) => [codigo, nombre, sign * saldoCentavos])
  const table = (name: string, ...rows: Sheet['rows']) => ({ name, amounts: ['Saldo'], rows })
  // The period's result is a figure of the report and not an account, so its code cell stays
  // blank.
  const result = ['', 'Resultado del período', sheet.resultadoDelEjercicioCentavos]
  return workbookResponse(books, 'estados-contables', report, [
    table('Activo', ...rowsOf(sheet.activo)),
    table('Pasivo y patrimonio neto', ...rowsOf([...sheet.pasivo, ...sheet.patrimonioNeto]), result),
    table('Resultados', ...rowsOf(resultados.ingresos), ...rowsOf(resultados.egresos, -1)),
  ])
}
