/*
 * Edits a draft entry or creates a new one, and saves it as a draft or posts it. The typed date,
 * concept and lines are the only source: on each render `checkEntry` derives the problems, the
 * totals and the form to send from them. The same typed values are compared with the starting
 * values to decide whether leaving needs a question and whether text is kept for recovery. `send`
 * then runs validation, confirmation and saving in that order.
 */
import { type ReactNode, useRef, useState } from 'react'
import type { JournalEntry, LedgerAccount } from '#core/api/ledgerRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useSaveTextForRecovery } from '#kit/unsaved/recovery.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { formatBookAmount } from '../booksLabels.ts'
import { BooksDialog } from '../parts/BooksDialog.tsx'
import { EntryLines } from './EntryLines.tsx'
import { entryRecoveryId, type RecoveredEntry } from './recovery.ts'
import { checkEntry, hasEntryChanged, regenerateLineKeys, type TypedEntry, toTypedEntry } from './typedEntry.ts'
import { useSaveEntry } from './useSaveEntry.ts'

type Props = {
  sociedad: string
  cuentas: readonly LedgerAccount[]
  /** The draft to edit. Undefined for a new entry. */
  asiento?: JournalEntry
  /** The unsaved text that was recovered after a reload or a lost session. */
  typed?: TypedEntry
  onClose: () => void
  onSaved: (posted: boolean) => void
  /** The reason why there are no accounts to choose from. */
  notice?: ReactNode
}

export function JournalEntryEditor({ sociedad, cuentas, asiento, typed: recovered, onClose, onSaved, notice }: Props) {
  // Converted once, when the editor opens, and then kept as the basis for detecting changes. A
  // later change of the `asiento` prop does not replace what the user is typing.
  const [start] = useState(() => toTypedEntry(asiento))
  // Recovered text fills the fields but not `start`. Text that differs from the stored draft
  // therefore counts as unsaved from the first render.
  const [initial] = useState(() => (recovered ? regenerateLineKeys(recovered) : start))
  const [fecha, setFecha] = useState(initial.fecha)
  const [glosa, setGlosa] = useState(initial.glosa)
  const [lines, setLines] = useState(initial.lines)
  const sheet = useRef<HTMLFormElement>(null)
  const { writes, save } = useSaveEntry(sociedad, asiento)
  const typed = { fecha, glosa, lines }
  // `totals` collects what is left, including the debit and credit sums, and is passed on to
  // `EntryLines`.
  const { problems, form, ...totals } = checkEntry(typed)
  // Keeps the list of problems hidden in an empty form. Choosing an account or a date alone does
  // not count as started, and neither does a concept made of spaces.
  const isStarted = Boolean(totals.debitCents || totals.creditCents || glosa.trim())
  const changed = hasEntryChanged(typed, start)
  // Gives undefined while nothing has changed, so an untouched entry offers no text to recover.
  // The draft is included so that the recovered text can be matched with the entry it belongs to.
  useSaveTextForRecovery(entryRecoveryId(sociedad, asiento), () =>
    changed ? ({ sociedad, draft: asiento, typed } satisfies RecoveredEntry) : undefined,
  )
  const leave = useLeaveCheck({
    changed,
    busy: writes.busy,
    message: 'Si salís ahora, perdés los cambios de este asiento que no guardaste.',
  })
  // Used by both the dialog and "Cancelar", so that neither skips the question about unsaved
  // changes.
  const close = () => leave.ask(onClose)

  // Works with the `form` and totals of the render in which the button was clicked. The amount in
  // the question therefore belongs to the entry that is saved, even if the dialog stays open for a
  // while.
  async function send(posting: boolean) {
    // Let the browser check the date input. While a typed date is incomplete, `fecha` still contains the previous date.
    if (!sheet.current?.reportValidity()) return
    const message = `Se contabiliza el asiento por ${formatBookAmount(totals.debitCents)} y recibe su número. Si después hay que corregirlo, se anula con su reversión.`
    // Only posting asks for confirmation. Declining leaves the editor open with nothing saved.
    if (posting && !(await confirmDialog({ message, confirm: 'Contabilizar' }))) return
    // `onSaved` runs only after a successful save and tells the parent whether the entry was
    // posted (true) or kept as a draft (false). Otherwise the editor stays open and the alert
    // below the lines shows the result.
    if (await save(form, posting)) onSaved(posting)
  }

  // Both save buttons share this, so a draft must pass the same checks as a posted entry.
  const button = { writes, disabled: problems.length > 0 }
  // The form's own submit is suppressed, so pressing Enter in a field neither reloads the page nor
  // saves. Saving starts only from the two footer buttons, which differ in the `posting` flag.
  return (
    <BooksDialog
      titulo={asiento ? 'Editar el borrador' : 'Nuevo asiento manual'}
      descripcion="Escribí los importes: no se calcula ni se completa nada por vos."
      ancho={980}
      onClose={close}
      // The height is fixed, so that the lines do not move while the user is typing.
      className="h-200"
      bodyClassName="flex flex-col p-0"
      footer={
        <>
          <Button variant="ghost" disabled={writes.busy} onClick={close}>
            Cancelar
          </Button>
          <WriteButton {...button} name="draft" onClick={() => send(false)}>
            Guardar como borrador
          </WriteButton>
          <WriteButton {...button} name="save" variant="dark" busyLabel="Guardando…" onClick={() => send(true)}>
            Contabilizar
          </WriteButton>
        </>
      }
    >
      <form ref={sheet} onSubmit={(event) => event.preventDefault()} className="flex min-h-0 flex-1 flex-col">
        <div className="flex flex-wrap gap-3 px-6 pt-4 pb-2">
          <Field label="Fecha" className="w-36">
            <DateInput aria-label="Fecha del asiento" value={fecha} onChange={({ target }) => setFecha(target.value)} />
          </Field>
          <Field label="Concepto" className="grow basis-56">
            <TextInput
              autoFocus
              aria-label="Concepto del asiento"
              maxLength={500}
              placeholder="Qué registra este asiento"
              value={glosa}
              onChange={setGlosa}
            />
          </Field>
        </div>
        <EntryLines lines={lines} setLines={setLines} cuentas={cuentas} {...totals} />
        <div className="grid min-h-15 shrink-0 content-end gap-2 px-6 py-3">
          {isStarted && problems[0] && (
            <ul aria-label="Qué falta para guardar" className="text-muted text-note">
              {problems.map((problem, index) => (
                <li key={index}>• {problem}</li>
              ))}
            </ul>
          )}
          {notice}
          <WriteResultAlert writes={writes} />
        </div>
      </form>
    </BooksDialog>
  )
}
