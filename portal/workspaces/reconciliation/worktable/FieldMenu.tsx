import type { ComponentProps, KeyboardEvent, PointerEvent } from 'react'
import { MenuCheckboxItem, MenuContent } from '#kit/dialogs/Menu.tsx'

const STOPS = 'input, button, [role^=menuitem]:not([data-disabled])'

function tabThrough(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Tab') return
  event.preventDefault()
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>(STOPS)]
  const index = stops.findIndex((stop) => stop.matches(':focus'))
  stops.at(event.shiftKey ? Math.max(index, 0) - 1 : (index + 1) % stops.length)?.focus()
}

/** A menu that also holds fields and buttons. Its arrows only know the entries, so Tab goes through everything. */
export const FieldMenuContent = (props: ComponentProps<typeof MenuContent>) => (
  <MenuContent onKeyDownCapture={tabThrough} {...props} />
)

/** For a field in such a menu, which would take its letters as a search and its arrows as a move. */
export function keepKeysInField(event: KeyboardEvent) {
  if (event.key !== 'Escape') event.stopPropagation()
}

function keepInputFocus(event: PointerEvent) {
  if (document.activeElement instanceof HTMLInputElement) event.preventDefault()
}

/** An entry takes the focus when the pointer passes over it: not from somebody who is typing. */
export const KEEP_INPUT_FOCUS = { onPointerMove: keepInputFocus, onPointerLeave: keepInputFocus }

/** Leaves the menu open. */
export function FieldMenuCheck({ label, ...props }: ComponentProps<typeof MenuCheckboxItem> & { label: string }) {
  return (
    <MenuCheckboxItem
      {...KEEP_INPUT_FOCUS}
      title={label}
      textValue={label}
      onSelect={(choice) => choice.preventDefault()}
      className="min-w-0 flex-1 hover:bg-hover"
      {...props}
    >
      <span className="truncate">{label}</span>
    </MenuCheckboxItem>
  )
}
