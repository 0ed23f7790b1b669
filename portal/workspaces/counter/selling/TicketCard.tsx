import { type ComponentProps, type KeyboardEvent, useRef } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { AmountRow } from '../AmountRow.tsx'
import { ConfirmMatchingSale } from './ConfirmMatchingSale.tsx'
import { PaymentRows } from './PaymentRows.tsx'
import { type ChangeLines, TicketLines } from './TicketLines.tsx'
import { computeTotals, type Ticket } from './ticket.ts'

type Props = {
  ticket: Ticket
  currency: string
  writes: Writes
  editable: boolean
  onChange: (changes: Partial<Ticket>) => void
  onChangeLines: ChangeLines
  onCharge: () => void
  onAnswer: ComponentProps<typeof ConfirmMatchingSale>['onAnswer']
  /** Called when a step is finished and the focus may return to the search box. */
  onDone: () => void
}

/**
 * The current ticket. The total and the charge button are above the products, so that they never move when products are
 * added, and the docked assistant never covers them.
 */
export function TicketCard({
  ticket,
  currency,
  writes,
  editable,
  onChange,
  onChangeLines,
  onCharge,
  onAnswer,
  onDone,
}: Props) {
  const { lines, charge } = ticket
  const { subtotal, total, restRow, rest, change } = computeTotals(ticket)
  const formatAmount = (cents: Cents) => centsToMoney(cents, currency)
  const chargeButton = useRef<HTMLButtonElement>(null)

  /** Keeps Enter in a field from charging the ticket, because every scanned code ends with Enter. */
  function handleEnter(event: KeyboardEvent) {
    if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement)) return
    event.preventDefault()
    if (event.target.name === 'paid') chargeButton.current?.focus()
    else onDone()
  }

  // In a narrow column or with twelve digits, a larger font would make the amount overlap its label.
  const amountClassName = `font-bold ${formatAmount(total).length > 15 ? 'text-title' : '@4xl:text-display text-title'}`

  function emptyTicket() {
    onChangeLines(() => [])
    onDone()
  }

  return (
    <TitledCard
      title="Ticket actual"
      description={`${lines.length} ítem(s) en el carrito`}
      className="relative"
      action={
        lines.length > 0 && (
          <ActionButton onClick={emptyTicket} className="absolute top-4.5 right-4.5">
            Vaciar
          </ActionButton>
        )
      }
    >
      <form
        aria-label="Ticket actual"
        onKeyDown={handleEnter}
        onSubmit={(event) => {
          event.preventDefault()
          onCharge()
        }}
        className="flex flex-col gap-2 px-4.5 pb-4.5"
      >
        <dl aria-live="polite" className="h-18 *:h-9 *:items-center [&_dt]:leading-4">
          <AmountRow
            label={
              <>
                Total a cobrar
                <span className="figures block text-caption text-muted">{`Subtotal ${formatAmount(subtotal)}`}</span>
              </>
            }
            amountClassName={amountClassName}
          >
            {formatAmount(total)}
          </AmountRow>
          {change > 0 && (
            <AmountRow label="Vuelto" className="text-ok" amountClassName={amountClassName}>
              {formatAmount(change)}
            </AmountRow>
          )}
          {change < 0 && (
            <AmountRow label="Falta" className="text-warn" amountClassName={amountClassName}>
              {formatAmount(-change)}
            </AmountRow>
          )}
        </dl>
        <PaymentRows
          rows={ticket.payments}
          restRow={restRow}
          rest={rest}
          onChange={(payments) => onChange({ payments })}
        />
        {charge?.found ? (
          <ConfirmMatchingSale charge={charge} sale={charge.found} onAnswer={onAnswer} />
        ) : (
          editable && (
            <WriteButton
              ref={chargeButton}
              type="submit"
              variant="dark"
              writes={writes}
              name="sale"
              busyLabel="Registrando cobro…"
              disabled={!lines.length}
              className="figures h-12 font-semibold"
            >
              {`Cobrar ${formatAmount(total)}`}
            </WriteButton>
          )
        )}
        <TicketLines lines={lines} currency={currency} onChange={onChangeLines} onDone={onDone} />
        {/* The fields are only as wide as their labels, so that they fit in one row. */}
        <div className="grid @4xl:grid-cols-[87fr_129fr_162fr] grid-cols-2 gap-x-1.5 gap-y-2.5 @4xl:[&_label]:text-caption">
          <Field label="Descuento ($)">
            <AmountInput
              placeholder="0"
              allowZero
              value={ticket.discount}
              onChange={(discount) => onChange({ discount })}
            />
          </Field>
          <Field label="DNI / CUIT (opcional)">
            <TextInput value={ticket.document} onChange={(document) => onChange({ document })} />
          </Field>
          <Field label="Cliente (Consumidor Final)" className="@max-4xl:col-span-2">
            <TextInput value={ticket.customer} onChange={(customer) => onChange({ customer })} />
          </Field>
        </div>
      </form>
    </TitledCard>
  )
}
