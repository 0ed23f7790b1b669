import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { clamp } from '#base/values.ts'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { FieldPopup } from '#kit/fields/FieldPopup.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { createAccountFilter } from '../createAccountFilter.ts'

const MAX_OPTIONS = 12
const NONE = -1

type Props = {
  cuentas: readonly LedgerAccount[]
  value: string
  onChange: (id: string) => void
  etiqueta: string
  soloImputables?: boolean
  className?: string
}

/** A text input with a list of accounts. On blur, the typed text chooses an account if it is a complete code. */
export function AccountPicker({ cuentas, value, onChange, etiqueta, soloImputables = true, className }: Props) {
  const listId = useId()
  const input = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState('')
  /** The index of the highlighted option. Undefined while the list is closed. */
  const [active, setActive] = useState<number>()
  const isOpen = active !== undefined

  const chosen = value ? cuentas.find(({ id }) => id === value) : undefined
  const chosenName = chosen && `${chosen.codigo} ${chosen.nombre}`
  const options = isOpen
    ? cuentas
        .filter(({ activa, imputable }) => activa && (imputable || !soloImputables))
        .filter(createAccountFilter(typed))
        .slice(0, MAX_OPTIONS)
    : []
  const highlighted = isOpen ? options[active] : undefined
  const close = () => setActive(undefined)

  function search(text: string) {
    setTyped(text)
    // Highlight nothing in a filled field. Otherwise, pressing Enter would replace its account with the first one of
    // the list.
    setActive(chosen && !text ? NONE : 0)
  }

  function choose({ id }: LedgerAccount) {
    setTyped('')
    close()
    onChange(id)
  }

  /** Closes the list after Tab or a click elsewhere, and chooses the account whose code was typed. */
  function leave() {
    const typedAccount = options.find(({ codigo }) => codigo === typed.trim())
    if (typedAccount) choose(typedAccount)
    else close()
  }

  function handleKeyDown(event: KeyboardEvent) {
    const accountToChoose = active === NONE ? chosen : highlighted
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) setActive(isOpen ? clamp(active + step, 0, Math.max(0, options.length - 1)) : 0)
    else if (event.key === 'Enter' && accountToChoose) choose(accountToChoose)
    else {
      // If the user typed an account's code but then highlighted another account, Tab chooses neither.
      if (event.key === 'Tab' && active) close()
      // If the user types while the chosen account's name is shown, select the text so that the letter starts a new
      // search.
      if (!isOpen && chosen && /^(.|Backspace|Delete)$/.test(event.key)) input.current?.select()
      return
    }
    event.preventDefault()
  }

  return (
    <>
      <TextInput
        ref={input}
        role="combobox"
        aria-label={etiqueta}
        aria-autocomplete="list"
        aria-expanded={isOpen}
        aria-controls={isOpen ? listId : undefined}
        aria-activedescendant={highlighted && `${listId}-${active}`}
        placeholder={chosenName ?? 'Código o nombre de la cuenta'}
        value={isOpen ? typed : (chosenName ?? typed)}
        onChange={search}
        onFocus={() => search('')}
        onClick={() => isOpen || search('')}
        onBlur={leave}
        onKeyDown={handleKeyDown}
        className={classNames('text-ellipsis tabular-nums', className)}
      />
      {isOpen && (
        <FieldPopup
          id={listId}
          anchor={input}
          onClose={(byKeyboard) => (byKeyboard ? close() : leave())}
          role={options.length ? 'listbox' : 'status'}
          aria-label={`Cuentas para ${etiqueta}`}
          onMouseDown={(press) => press.preventDefault()}
          className="max-h-[min(16.5rem,var(--radix-popover-content-available-height))] w-(--radix-popover-trigger-width) min-w-72 overflow-y-auto p-1.5 text-compact data-[state=open]:animate-none"
        >
          {options.map((account, index) => (
            <button
              key={account.id}
              ref={index === active ? bringIntoView : undefined}
              id={`${listId}-${index}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={index === active}
              onMouseMove={() => setActive(index)}
              onClick={() => choose(account)}
              className="flex min-h-8 pointer-coarse:min-h-11 w-full items-center gap-2 rounded-compact px-2.5 py-1 text-left aria-selected:bg-hover"
            >
              <span className="figures min-w-11 shrink-0 text-muted">{account.codigo}</span>{' '}
              {/* Do not truncate the name: two accounts at the same bank may differ only in their last digits. */}
              <span className="wrap-anywhere min-w-0">{account.nombre}</span>
            </button>
          ))}
          {!options.length && <p className="px-2.5 py-2 text-muted">No hay una cuenta que coincida.</p>}
        </FieldPopup>
      )}
    </>
  )
}
