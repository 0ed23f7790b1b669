/*
 * Renders the form that asks for the reason and percentage of credit notes for several invoices at
 * once. The values belong to the caller: each edit leaves through `change` and comes back as a
 * property. Cancel and Escape close the form through that same function.
 */
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { Button } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { closeFormOnEscape } from '../../shared/forms/closeFormOnEscape.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import type { CreditNotesForm } from './useBulkActions.ts'

/**
 * `count` is used just for the title. `percent` stays the text that was typed, and nothing here
 * converts it to a number or checks its range.
 */
type Props = CreditNotesForm & { count: number; busy: boolean }

export function BulkCreditNotesForm({ count, busy, reason, percent, change, submit }: Props) {
  // The reason field takes the focus when the form appears, so the focus has to be handed back
  // when the form goes away.
  useReturnFocusToOpener()
  const close = () => change({ openCount: 0 })
  return (
    <TitledCard title={`Preparar notas de crédito masivas (${pluralize(count, 'factura', 'facturas')})`}>
      <form
        onKeyDown={closeFormOnEscape(close)}
        onSubmit={(event) => {
          // Without this the browser would send the form itself and reload the page. The pattern
          // of the reason needs one character that is not white space: "a b" matches, three spaces
          // do not.
          event.preventDefault()
          submit()
        }}
        className="grid @3xl:grid-cols-[minmax(0,1fr)_8rem_auto] @md:grid-cols-[minmax(0,1fr)_8rem] grid-cols-1 items-start gap-3 px-4.5 pb-4.5"
      >
        <Field label="Motivo de la nota de crédito" required>
          <TextInput
            autoFocus
            maxLength={500}
            pattern=".*\S.*"
            placeholder="Ej. Bonificación por corte de servicio"
            value={reason}
            onChange={(text) => change({ reason: text })}
          />
        </Field>
        <Field label="Porcentaje (%)" required className="max-w-32">
          <TextInput inputMode="decimal" value={percent} onChange={(text) => change({ percent: text })} />
        </Field>
        <div className="flex gap-2 @3xl:mt-6">
          <Button type="submit" variant="dark" disabled={busy}>
            Preparar borradores
          </Button>
          <Button variant="ghost" onClick={close}>
            Cancelar
          </Button>
        </div>
      </form>
    </TitledCard>
  )
}
