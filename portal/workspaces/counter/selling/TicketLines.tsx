import { memo, useEffect, useId, useRef, useState } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { selectText } from '#base/mouseButton.ts'
import { joinWithDots } from '#base/text.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { MinusIcon, PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney, quantityWarning } from '../../shared/figures.ts'
import type { PosCartLine } from '../records.ts'
import { parseTicketQuantity, setLineQuantity, ticketLineAmount } from './ticket.ts'

const BUTTON_CLASS = 'pointer-coarse:size-11'

export type ChangeLines = (change: (lines: PosCartLine[]) => PosCartLine[]) => void

type SharedProps = { currency: string; onChange: ChangeLines; onDone: () => void }

/** Memoized, so that a scan re-renders only the changed line. */
const TicketLine = memo(function TicketLine({ line, currency, onChange, onDone }: SharedProps & { line: PosCartLine }) {
  const { productId, nombre, cantidad, precioUnitarioCentavos: price } = line
  const row = useRef<HTMLLIElement>(null)
  const nameId = useId()
  const [typed, setTyped] = useState('')
  const [typing, setTyping] = useState(false)
  const parsedQuantity = parseTicketQuantity(typed)
  // Keep the warning after the field has lost focus, because the cashier may look at the screen only then.
  const warning = parsedQuantity === cantidad && quantityWarning(typed, parsedQuantity)

  const changeQuantity = (quantity: number) => onChange((lines) => setLineQuantity(lines, productId, quantity))
  function remove() {
    onChange((lines) => lines.filter((other) => other.productId !== productId))
    onDone()
  }

  // Scroll the changed line into view, or at least its quantity if the name is long and the screen small. Set
  // `scrollTop`, because `scrollIntoView` would also scroll the page.
  useEffect(() => {
    const [item, list] = [row.current, row.current?.parentElement]
    if (!item || !list || !cantidad) return
    const lowest = item.offsetTop + item.offsetHeight - list.clientHeight
    list.scrollTop = Math.max(lowest, Math.min(item.offsetTop, list.scrollTop))
  }, [cantidad])

  return (
    <li ref={row} aria-label={nombre} className="py-1.5">
      <div className="flex items-end justify-between gap-3 font-semibold">
        <span id={nameId} className="wrap-anywhere min-w-0">
          {nombre}
        </span>
        <span className="figures whitespace-nowrap">{centsToMoney(ticketLineAmount(line), currency)}</span>
      </div>
      <div className="flex items-center gap-1">
        <span className={`figures min-w-0 flex-1 text-caption ${price ? 'text-muted' : 'font-semibold text-warn'}`}>
          {joinWithDots(!price && 'Sin precio', `${centsToMoney(price, currency)} c/u`)}
        </span>
        <IconButton
          label="Restar cantidad"
          aria-describedby={nameId}
          className={BUTTON_CLASS}
          onClick={() => changeQuantity(cantidad - 1)}
        >
          <MinusIcon />
        </IconButton>
        <TextInput
          aria-label="Cantidad"
          aria-describedby={nameId}
          inputMode="decimal"
          // Show the quantity without a thousands separator, which would be parsed as a decimal separator.
          value={typing ? typed : String(cantidad).replace('.', ',')}
          onChange={(text) => {
            setTyping(true)
            setTyped(text)
            // Change the quantity with every key, so that the charge button always shows the amount that a click would
            // charge.
            changeQuantity(parseTicketQuantity(text))
          }}
          onFocus={selectText}
          onBlur={() => setTyping(false)}
          className="h-8 w-17 rounded-compact px-1 text-center"
        />
        <IconButton
          label="Sumar cantidad"
          aria-describedby={nameId}
          className={BUTTON_CLASS}
          onClick={() => changeQuantity(cantidad + 1)}
        >
          <PlusIcon />
        </IconButton>
        <IconButton label="Quitar ítem" aria-describedby={nameId} className={BUTTON_CLASS} onClick={remove}>
          <TrashIcon />
        </IconButton>
      </div>
      {warning && (
        <p role="status" className="text-caption text-warn">
          <span ref={announceToScreenReaders}>{warning}</span>
        </p>
      )}
    </li>
  )
})

/** The products on the ticket. The list always has the same height, so that nothing below it moves. */
export function TicketLines({ lines, ...shared }: SharedProps & { lines: PosCartLine[] }) {
  return (
    <ul
      aria-label="Productos del ticket"
      className="relative -mx-4.5 h-[clamp(6rem,100dvh-42rem,26rem)] low:@4xl:h-[max(6rem,100dvh-32rem)] divide-y overflow-y-auto overflow-x-hidden border-y px-4.5"
    >
      {!lines.length && (
        <li className="grid h-full place-items-center text-compact text-muted">
          <span className="@max-xl:hidden">Agregá productos desde la izquierda.</span>
          <span className="@xl:hidden">Agregá productos desde arriba.</span>
        </li>
      )}
      {lines.map((line) => (
        <TicketLine key={line.productId} line={line} {...shared} />
      ))}
    </ul>
  )
}
