import { capitalize, joinWithDots } from '#base/text.ts'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type { FiscalYear, LedgerPeriod } from '#core/api/ledgerRecords.ts'
import { Card, CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { formatDate } from '#locale/formatDates.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { periodLabel } from '../booksLabels.ts'
import { PeriodStateBadge } from '../parts/badges.tsx'
import { RowAction } from '../parts/RowActions.tsx'

type BooksProps = { sociedad: string; writes: Writes; mayClose: boolean }

function MonthItem({ sociedad, writes, mayClose, month }: BooksProps & { month: LedgerPeriod }) {
  const { id, estado, asientos, borradores } = month
  const name = periodLabel(month.mes, month.anio)
  const [verb, message, write] =
    estado === 'abierto'
      ? (['Cerrar', `¿Cerrar ${name}? Ya no va a admitir asientos.`, ledgerApi.cerrarPeriodo] as const)
      : (['Reabrir', `¿Reabrir ${name}?`, ledgerApi.reabrirPeriodo] as const)

  async function toggleMonth() {
    if (await confirmDialog({ message, confirm: `${verb} el mes` }))
      await writes.run(`month ${id}`, () => write(sociedad, id))
  }

  return (
    <li className="grid content-between gap-1.5 border-t py-3">
      <div>
        <div className="font-semibold">{capitalize(name)}</div>
        <div className="text-muted text-note">
          {joinWithDots(
            pluralize(asientos, 'asiento', 'asientos'),
            borradores && pluralize(borradores, 'borrador', 'borradores'),
          )}
        </div>
      </div>
      <div className="flex h-7 items-center gap-1">
        <PeriodStateBadge estado={estado} />
        {mayClose && estado !== 'bloqueado' && (
          <RowAction aria-label={`${verb} ${name}`} disabled={writes.busy} onClick={toggleMonth}>
            {verb}
          </RowAction>
        )}
      </div>
    </li>
  )
}

type Props = BooksProps & { year: FiscalYear; months: LedgerPeriod[]; hasNoPendingClosing: boolean }

export function FiscalYearCard({ year, months, hasNoPendingClosing, ...books }: Props) {
  const { sociedad, writes } = books
  const isOpen = year.estado === 'abierto'
  const mayClose = books.mayClose && isOpen

  async function requestClosing() {
    const message = `¿Solicitar el cierre del ejercicio ${year.nombre}? Quedará pendiente hasta que otra persona con permiso de cierre lo apruebe.`
    if (!(await confirmDialog({ message, confirm: 'Solicitar cierre' }))) return
    const done = 'Solicitud de cierre registrada. Otra persona con permiso de cierre debe aprobarla (doble control).'
    await writes.run(`request ${year.id}`, () => ledgerApi.solicitarCierre(sociedad, year.id), done)
  }

  return (
    <Card role="group" aria-label={`Ejercicio ${year.nombre}`} className="px-4.5 pt-4 pb-1">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 pb-3">
        <div className="min-w-0 grow">
          <div className="flex items-center gap-2">
            <CardTitle as="h2">Ejercicio {year.nombre}</CardTitle>
            <PeriodStateBadge estado={isOpen ? 'abierto' : 'cerrado'} />
          </div>
          <CardDescription>
            {formatDate(year.desde)} al {formatDate(year.hasta)}
          </CardDescription>
        </div>
        {mayClose && hasNoPendingClosing && (
          <WriteButton
            compact
            writes={writes}
            name={`request ${year.id}`}
            variant="ghost"
            className="text-accent"
            onClick={requestClosing}
          >
            Solicitar cierre
          </WriteButton>
        )}
      </div>
      <ul className="grid grid-cols-2 @xl:grid-cols-3 @3xl:grid-cols-4 @5xl:grid-cols-6">
        {months.map((month) => (
          <MonthItem key={month.id} {...books} mayClose={mayClose} month={month} />
        ))}
      </ul>
    </Card>
  )
}
