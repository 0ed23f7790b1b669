import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { entryKindLabels } from '../booksLabels.ts'
import { BooksDialog } from '../parts/BooksDialog.tsx'
import { AccountName, AmountCell, AmountHeaders, BooksTable } from '../parts/BooksTable.tsx'
import { EntryStateBadge } from '../parts/badges.tsx'
import { entryQuery } from '../queries.ts'
import { canBeReversed, type EntryActions } from './useEntryActions.ts'

export function EntryView({ entry, onAbrirOtro }: { entry: JournalEntry; onAbrirOtro: (id: string) => void }) {
  const { lineas, totalCentavos, creadoPor, contabilizadoPor, reversadoPor, reversaDe } = entry
  const origin = lineas.every(({ origenImporte }) => origenImporte === 'persona')
    ? 'escritos por una persona'
    : 'tomados de su documento de origen'
  const renderEntryLink = (id: string, text: string) => (
    <button
      type="button"
      onClick={() => onAbrirOtro(id)}
      className="touch-target rounded-sm font-semibold text-accent underline"
    >
      {text}
    </button>
  )
  return (
    <div className="grid grid-cols-1 gap-3">
      <p className="wrap-anywhere font-semibold text-card">
        <span className="mr-2">
          <EntryStateBadge estado={entry.estado} />
        </span>
        {entry.glosa}
      </p>
      <BooksTable
        label="Líneas del asiento"
        boxClassName="-mx-3"
        // On a phone, the details are below their accounts, so that debits and credits are both visible.
        className="min-w-0 max-sm:[&_td]:text-note max-sm:[&_tr>*]:px-1.5"
      >
        <thead>
          <tr>
            <th scope="col">Cuenta</th>
            <th scope="col" className="max-sm:hidden">
              Detalle
            </th>
            <AmountHeaders names={['Debe', 'Haber']} />
          </tr>
        </thead>
        <tbody>
          {lineas.map((line) => (
            <tr key={line.lineNo}>
              <td>
                <AccountName codigo={line.cuentaCodigo} nombre={line.cuentaNombre} />
                <div className="wrap-anywhere text-muted sm:hidden">{line.glosa}</div>
              </td>
              <td className="wrap-anywhere text-muted max-sm:hidden">{line.glosa}</td>
              <AmountCell side cents={line.debeCentavos} />
              <AmountCell side cents={line.haberCentavos} />
            </tr>
          ))}
        </tbody>
        <tfoot>
          <tr>
            <td>Total</td>
            <td className="max-sm:hidden" />
            <AmountCell cents={totalCentavos} />
            <AmountCell cents={totalCentavos} />
          </tr>
        </tfoot>
      </BooksTable>
      <p className="text-muted text-note">
        Importes {origin}. {joinWithDots(`Cargó ${creadoPor}`, contabilizadoPor && `contabilizó ${contabilizadoPor}`)}.
      </p>
      {reversadoPor && <p>Este asiento está anulado: {renderEntryLink(reversadoPor, 'ver su reversión')}.</p>}
      {reversaDe && <p>Es la reversión de otro asiento: {renderEntryLink(reversaDe, 'ver el original')}.</p>}
    </div>
  )
}

type Props = {
  sociedad: string
  id: string
  onClose: () => void
  onAbrirOtro: (id: string) => void
  /** The action that reverses the entry. Undefined if the user may not do that from this dialog. */
  reversal?: Pick<EntryActions, 'writes' | 'reverse'>
}

export function JournalEntryDetail({ sociedad, id, onClose, onAbrirOtro, reversal }: Props) {
  const query = useQuery(entryQuery(sociedad, id))
  const entry = dataUnlessFailed(query)
  // Whether the user tried to reverse the entry from this dialog. If so, the dialog shows the error itself, because it
  // covers the message on the tab.
  const [tried, setTried] = useState(false)

  async function reverse(shown: JournalEntry) {
    if (await reversal?.reverse(shown)) onClose()
    else setTried(true)
  }

  return (
    <BooksDialog
      titulo={entry ? `Asiento ${entry.numero ?? 'sin número'}` : 'Asiento'}
      descripcion={entry && joinWithDots(formatDate(entry.fecha), entry.ejercicio, entryKindLabels[entry.tipo])}
      ancho={820}
      onClose={onClose}
      bodyClassName="space-y-3"
      outcome={tried && reversal?.writes.error && <WriteResultAlert writes={reversal.writes} />}
      footer={
        reversal &&
        entry &&
        canBeReversed(entry) && (
          <WriteButton
            writes={reversal.writes}
            name={`void ${entry.id}`}
            variant="danger"
            className="mr-auto"
            onClick={() => reverse(entry)}
          >
            Anular con reversión
          </WriteButton>
        )
      }
    >
      <ScreenState query={query} loading={<TableSkeleton compact rows={4} cols={4} label="Cargando asiento…" />}>
        {(found) => <EntryView entry={found} onAbrirOtro={onAbrirOtro} />}
      </ScreenState>
    </BooksDialog>
  )
}
