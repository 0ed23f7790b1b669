import type { ComponentProps, KeyboardEvent, PointerEvent } from 'react'
import { MenuCheckboxItem, MenuContent } from '#kit/dialogs/Menu.tsx'

const FOCUSABLE_CONTROLS = 'input, button, [role^=menuitem]:not([data-disabled])'

function cycleFocusWithTab(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Tab') return
  event.preventDefault()
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>(FOCUSABLE_CONTROLS)]
  const index = stops.findIndex((stop) => stop.matches(':focus'))
  stops.at(event.shiftKey ? Math.max(index, 0) - 1 : (index + 1) % stops.length)?.focus()
}

/**
 * The content of a menu that also contains inputs and buttons. The arrow keys of the menu skip these, so Tab cycles
 * through all controls.
 */
export const FieldMenuContent = (props: ComponentProps<typeof MenuContent>) => (
  <MenuContent onKeyDownCapture={cycleFocusWithTab} {...props} />
)

/** Keeps the menu from reacting to keys that are typed into an input. Escape still closes the menu. */
export function ignoreKeyInMenu(event: KeyboardEvent) {
  if (event.key !== 'Escape') event.stopPropagation()
}

function keepInputFocus(event: PointerEvent) {
  if (document.activeElement instanceof HTMLInputElement) event.preventDefault()
}

/**
 * Menu items take focus when the pointer passes over them. These props prevent that while the user is typing in an
 * input.
 */
export const KEEP_INPUT_FOCUS = { onPointerMove: keepInputFocus, onPointerLeave: keepInputFocus }

/** A checkbox item that does not close the menu. */
export function FieldMenuCheckbox({ label, ...props }: ComponentProps<typeof MenuCheckboxItem> & { label: string }) {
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
