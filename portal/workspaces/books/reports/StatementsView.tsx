/*
 * Lays out a report as two statements side by side, the balance sheet and the income statement,
 * under a row of summary tiles. Each statement is a card made of `StatementSection` tables, one
 * per account type, and closes with `ResultLines`. The amounts come ready from the report and are
 * only formatted here. The same markup serves screen and paper: print classes hide the tiles,
 * stack the cards and reveal the company name.
 */
import type { ReactNode } from 'react'
import type { FinancialStatements, StatementLine } from '#core/api/ledgerRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { formatDate } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { accountTypeLabels, formatBookAmount } from '../booksLabels.ts'
import { AccountName, AmountCell, AmountHeaders, BooksTable } from '../parts/BooksTable.tsx'
import './statements.css'

/**
 * `total` is passed in and not summed from `filas`, so the caller must pair each list with its own
 * total. When the list is empty, a short message replaces the table and the total is not shown.
 */
function StatementSection({ titulo, filas, total }: { titulo: string; filas: StatementLine[]; total: Cents }) {
  // The id and the balance are taken out of each line, and the remaining fields go to
  // `AccountName` as props. A field added to `StatementLine` would be passed there too. The
  // heading avoids a page break after it, so that it does not print apart from its table.
  return (
    <div className="pt-3">
      <h3 className="break-after-avoid px-4.5 font-bold text-caption uppercase tracking-wide">{titulo}</h3>
      {filas.length ? (
        <BooksTable label={titulo} className="min-w-0">
          <thead>
            <tr>
              <th scope="col">Cuenta</th>
              <AmountHeaders names={['Saldo']} />
            </tr>
          </thead>
          <tbody>
            {filas.map(({ cuentaId, saldoCentavos, ...account }) => (
              <tr key={cuentaId}>
                <td>
                  <AccountName {...account} />
                </td>
                <AmountCell cents={saldoCentavos} />
              </tr>
            ))}
          </tbody>
          <tfoot>
            <tr>
              <td>Subtotal {titulo.toLowerCase()}</td>
              <AmountCell cents={total} />
            </tr>
          </tfoot>
        </BooksTable>
      ) : (
        <p className="px-4.5 py-2 text-compact text-muted">Sin movimientos en el período.</p>
      )}
    </div>
  )
}

/**
 * The border and the bold text depend on the position among siblings, so these lines must be
 * direct children of `ResultLines`. With two lines, the second gets the border and the bold text;
 * a single line is bold without a border.
 */
function ResultLine({ label, cents, className }: { label: string; cents: Cents; className?: string }) {
  return (
    <div className={classNames('flex justify-between gap-4 py-2.5 not-first:border-t last:font-bold', className)}>
      <dt>{label}</dt>
      <dd className="figures">{formatBookAmount(cents)}</dd>
    </div>
  )
}

/**
 * Kept in one piece when printed, so that a total is not separated from the line above it.
 */
const ResultLines = ({ children }: { children: ReactNode }) => (
  <dl className="mt-3 break-inside-avoid bg-soft px-4.5 text-compact">{children}</dl>
)

export function StatementsView({ report, empresa }: { report: FinancialStatements; empresa?: string }) {
  const { situacionPatrimonial: sheet, resultados: income } = report
  // Uses the dates of the report and not those in the filter, so the text matches the figures even
  // while another period is loading.
  const period = `Del ${formatDate(report.desde)} al ${formatDate(report.hasta)}`
  // Zero is not a loss: a result of 0 appears in the positive colour, and −1 cent is enough to
  // turn it red. The tile and the closing line share this value, so their colours agree.
  const isLoss = income.resultadoNetoCentavos < 0
  // The company name is hidden on screen and printed above the title. It is repeated in both
  // cards, so each statement carries it on paper.
  const renderTitle = (title: string) => (
    <>
      <span className="mb-1 hidden text-heading print:block">{empresa}</span>
      {title}
    </>
  )

  // The result of the period has its own line because it belongs to neither the liabilities
  // subtotal nor the equity subtotal. The line after it and the second tile show the same combined
  // total, which is why a reader cannot reach it from the two subtotals alone. If the sheet does
  // not balance, the difference is added to the printed page only.
  return (
    <>
      <TileRow className="mb-4 print:hidden">
        <StatTile label="Total Activo" value={formatBookAmount(sheet.totalActivoCentavos)} />
        <StatTile label="Pasivo + Patrimonio neto" value={formatBookAmount(sheet.totalPasivoYPatrimonioCentavos)} />
        <StatTile label="Ingresos del período" value={formatBookAmount(income.totalIngresosCentavos)} />
        <StatTile
          label="Resultado neto"
          tone={isLoss ? 'red' : 'green'}
          value={formatBookAmount(income.resultadoNetoCentavos)}
          className={isLoss ? 'text-bad' : 'text-ok'}
        />
      </TileRow>
      <div className="grid grid-cols-1 items-start gap-4 @3xl:grid-cols-2 print:block">
        <TitledCard
          title={renderTitle('Estado de Situación Patrimonial')}
          description={`${period} — cuentas patrimoniales con saldo.`}
          className="statement print:block"
        >
          <StatementSection titulo={accountTypeLabels.activo} filas={sheet.activo} total={sheet.totalActivoCentavos} />
          <StatementSection titulo={accountTypeLabels.pasivo} filas={sheet.pasivo} total={sheet.totalPasivoCentavos} />
          <StatementSection titulo={accountTypeLabels.pn} filas={sheet.patrimonioNeto} total={sheet.totalPnCentavos} />
          <ResultLines>
            <ResultLine label="Resultado del período" cents={sheet.resultadoDelEjercicioCentavos} />
            <ResultLine
              label="Total Pasivo + Patrimonio neto + Resultado"
              cents={sheet.totalPasivoYPatrimonioCentavos}
            />
          </ResultLines>
          {!sheet.cuadra && (
            <p className="hidden px-4.5 py-2 text-bad print:block">
              {`Diferencia de ${formatBookAmount(sheet.diferenciaCentavos)}`}
            </p>
          )}
        </TitledCard>
        <TitledCard
          title={renderTitle('Estado de Resultados')}
          description={`${period} — ingresos, costos y gastos contabilizados.`}
          className="statement print:block"
        >
          <StatementSection
            titulo={accountTypeLabels.ingreso}
            filas={income.ingresos}
            total={income.totalIngresosCentavos}
          />
          <StatementSection
            titulo={accountTypeLabels.egreso}
            filas={income.egresos}
            total={income.totalEgresosCentavos}
          />
          <ResultLines>
            <ResultLine
              label="Resultado neto del período"
              cents={income.resultadoNetoCentavos}
              className={isLoss ? 'text-bad' : 'text-ok'}
            />
          </ResultLines>
        </TitledCard>
      </div>
    </>
  )
}
