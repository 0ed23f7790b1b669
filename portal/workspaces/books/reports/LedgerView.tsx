/*
 * Draws one account's ledger: a heading with four key figures, then a table that runs from the
 * opening balance through the movements to the period totals. Balances and totals are shown as
 * received, and nothing is added up here. The movements arrive separately because they may be only
 * part of the ledger, and the footer below them is supplied by the caller. A click on a row passes
 * its entry id to `onOpen`.
 */
import type { ReactNode } from 'react'
import type { AccountLedger, LedgerMovement } from '#core/api/ledgerRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { clickableRowProps } from '#kit/table/clickableRowProps.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatBookAmount, normalBalanceLabel } from '../booksLabels.ts'
import { AccountName, AmountCell, AmountHeaders, BooksTable } from '../parts/BooksTable.tsx'

type Props = {
  /**
   * The whole ledger with all totals. Never calculate totals from `movements`, which contains only the loaded pages.
   */
  ledger: AccountLedger
  /**
   * The order of this list is the order on screen. Each movement carries its own balance, so a
   * page added later needs no running sum over the earlier rows.
   */
  movements: LedgerMovement[]
  /**
   * Shown only when there is at least one movement; otherwise the empty message takes its place.
   */
  footer?: ReactNode
  /**
   * Receives the id of the journal entry, not of the line, so two lines of the same entry open the
   * same detail.
   */
  onOpen: (entryId: string) => void
}

export function LedgerView({ ledger, movements, footer, onOpen }: Props) {
  const { cuenta, saldoInicialCentavos, totalDebeCentavos, totalHaberCentavos, saldoFinalCentavos } = ledger
  // The keys are also the visible labels, and `Object.entries` keeps their order. `Final` must
  // stay last, because the style makes the last figure bold.
  const figures = {
    Inicial: saldoInicialCentavos,
    Debe: totalDebeCentavos,
    Haber: totalHaberCentavos,
    Final: saldoFinalCentavos,
  }
  // The table has six columns, and the spans depend on that: the opening row uses 5 + 1 and the
  // totals row 3 + 3. Adding a column means changing both. With no movements, the opening balance
  // and the totals still appear, with the empty message below them. The index can serve as the row
  // key because identical lines may occur and the rows hold no state of their own. The hint about
  // clicking is left out of the printed page.
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-x-8 gap-y-3 px-4.5 pt-4 pb-2">
        <div className="wrap-anywhere min-w-0">
          <h2 className="font-semibold text-card">
            <AccountName {...cuenta} />{' '}
            <span className="ml-1 font-medium text-caption text-muted">
              saldo {normalBalanceLabel(cuenta).toLowerCase()}
            </span>
          </h2>
          <p className="text-muted text-note print:hidden">
            Hacé clic en cualquier movimiento para ver el asiento completo.
          </p>
        </div>
        <dl className="grid grid-cols-2 gap-x-6 gap-y-2 @max-2xl:grow @2xl:flex @2xl:text-right">
          {Object.entries(figures).map(([name, cents]) => (
            <div key={name} className="last:font-bold">
              <dt className="font-medium text-caption text-muted">{name}</dt>
              <dd className="figures">{formatBookAmount(cents)}</dd>
            </div>
          ))}
        </dl>
      </div>
      <BooksTable
        label="Mayor de la cuenta"
        boxClassName="max-h-[68vh]"
        // Beside an open sidebar, the columns move closer together so that the balance stays visible.
        className="@max-3xl:[&_td]:text-note @max-3xl:[&_tr>:not(:first-child)]:pl-1.5 @max-3xl:[&_tr>:not(:last-child)]:pr-1.5"
        after={movements.length ? footer : <EmptyState>No hay movimientos de esta cuenta en el período.</EmptyState>}
      >
        <thead>
          <tr>
            <th scope="col">Fecha</th>
            <th scope="col">Asiento</th>
            <th scope="col" className="w-full min-w-32">
              Concepto
            </th>
            <AmountHeaders names={['Debe', 'Haber', 'Saldo']} />
          </tr>
        </thead>
        <tbody>
          <tr className="text-muted">
            <td colSpan={5}>Saldo inicial</td>
            <AmountCell cents={saldoInicialCentavos} />
          </tr>
          {movements.map((movement, index) => (
            <tr key={index} {...clickableRowProps(() => onOpen(movement.asientoId))}>
              <td className="figures">{formatDate(movement.fecha)}</td>
              <td className="figures">
                {movement.numero} <span className="text-caption text-muted @max-3xl:block">{movement.ejercicio}</span>
              </td>
              <td className="wrap-anywhere">{movement.glosa}</td>
              <AmountCell side cents={movement.debeCentavos} />
              <AmountCell side cents={movement.haberCentavos} />
              <AmountCell cents={movement.saldoCentavos} />
            </tr>
          ))}
        </tbody>
        <tfoot>
          <tr>
            <td colSpan={3}>Totales del período</td>
            <AmountCell cents={totalDebeCentavos} />
            <AmountCell cents={totalHaberCentavos} />
            <AmountCell cents={saldoFinalCentavos} />
          </tr>
        </tfoot>
      </BooksTable>
    </>
  )
}
