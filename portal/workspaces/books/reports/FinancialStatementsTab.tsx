/*
 * Fetches one company's statements for a chosen period and shows them with a balance check, an
 * Excel download and a print button. The dates in `typed` drive both the query and the download
 * address. The fetched report decides whether the buttons appear and which dates the empty message
 * names. `StatementsView` draws the figures once `ScreenState` hands them over.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { FinancialStatements } from '#core/api/ledgerRecords.ts'
import { path, withQuery } from '#core/api/path.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { Refreshing, ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { formatBookAmount } from '../booksLabels.ts'
import { TableCard } from '../parts/BooksTable.tsx'
import { DownloadButton } from '../parts/DownloadButton.tsx'
import { FilterCard, PeriodFields } from '../parts/filters.tsx'
import { financialStatementsQuery } from '../queries.ts'
import { StatementsView } from './StatementsView.tsx'

/**
 * Looks at the five account lists and ignores the totals, so a report counts as empty only when no
 * list has a line. One income account is enough to show the statements and the buttons.
 */
const isEmptyReport = ({ situacionPatrimonial: sheet, resultados }: FinancialStatements) =>
  [sheet.activo, sheet.pasivo, sheet.patrimonioNeto, resultados.ingresos, resultados.egresos].every(
    ({ length }) => !length,
  )

/** Shows the financial statements. `empresa` is the heading of the printed pages. */
export function FinancialStatementsTab({ sociedad, empresa }: { sociedad: string; empresa?: string }) {
  // Both dates start as empty strings, so the first request names no period. The empty message
  // therefore takes its dates from the report, not from here.
  const [typed, setTyped] = useState({ desde: '', hasta: '' })
  const query = useQuery(financialStatementsQuery(sociedad, typed))
  const report = dataUnlessFailed(query)
  const sheet = report?.situacionPatrimonial

  // Printing copies what is on screen, so it is disabled while the figures are placeholder data
  // for another request, and it stops if `validateVisibleDates` returns false. The download needs
  // no such wait, because its address is built from the typed dates.
  return (
    <>
      <FilterCard
        end={
          sheet && (
            <>
              <Pill tone={sheet.cuadra ? 'ok' : 'bad'}>
                {sheet.cuadra
                  ? 'Balance cuadrado al centavo'
                  : `Diferencia de ${formatBookAmount(sheet.diferenciaCentavos)}`}
              </Pill>
              {!isEmptyReport(report) && (
                <>
                  <DownloadButton
                    file={withQuery(path`/ledger/estados-contables`, { sociedad, ...typed, formato: 'xlsx' })}
                  >
                    Descargar Excel
                  </DownloadButton>
                  <Button
                    variant="ghost"
                    disabled={query.isPlaceholderData}
                    onClick={() => validateVisibleDates() && window.print()}
                  >
                    Imprimir / PDF
                  </Button>
                </>
              )}
            </>
          )
        }
      >
        <PeriodFields value={typed} applied={query.data} onChange={setTyped} />
      </FilterCard>
      <Refreshing active={query.isPlaceholderData}>
        <ScreenState
          query={query}
          loading={
            <TableCard>
              <TableSkeleton label="Calculando los estados contables…" />
            </TableCard>
          }
          isEmpty={isEmptyReport}
          empty={`No hay asientos contabilizados entre el ${formatDate(report?.desde)} y el ${formatDate(report?.hasta)}.`}
          className={STANDALONE_CARD}
        >
          {(found) => <StatementsView report={found} empresa={empresa} />}
        </ScreenState>
      </Refreshing>
    </>
  )
}
