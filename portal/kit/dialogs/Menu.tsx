import { DropdownMenu, Slot } from 'radix-ui'
import {
  type ComponentProps,
  createContext,
  type FocusEvent,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  type Ref,
  type RefObject,
  use,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { findVisibleFocusTarget } from './findVisibleFocusTarget.ts'
import { POPUP_CLASS, SCROLLABLE_OVER_DIALOGS } from './popup.ts'

const ITEM_CLASS =
  'flex min-h-8.5 cursor-pointer select-none items-center gap-2.5 rounded-compact px-2.5 py-1.5 text-compact outline-none pointer-coarse:min-h-11 data-disabled:cursor-not-allowed data-highlighted:bg-hover data-disabled:opacity-50'

type MenuState = {
  isOpen: boolean
  setOpen: (open: boolean) => void
  id: string
  /** Whether a key has opened the menu. If so, its first item gets the focus. */
  openedByKey: RefObject<boolean>
}

const MenuState = createContext<MenuState | null>(null)

function useMenuState() {
  const state = use(MenuState)
  if (!state) throw new Error('This component must be inside a Menu')
  return state
}

type MenuProps = { open?: boolean; onOpenChange?: (open: boolean) => void; children: ReactNode }

export function Menu({ open, onOpenChange, children }: MenuProps) {
  const [ownOpen, setOwnOpen] = useState(false)
  const isOpen = open ?? ownOpen
  const id = useId()
  const openedByKey = useRef(false)
  function setOpen(next: boolean) {
    setOwnOpen(next)
    if (next !== isOpen) onOpenChange?.(next)
  }
  return <MenuState value={{ isOpen, setOpen, id, openedByKey }}>{children}</MenuState>
}

type TriggerProps = ComponentProps<'button'> & { asChild?: boolean }

/**
 * A mouse opens the menu on pointer down. A finger opens it only when the tap ends, because the user may want to
 * scroll.
 */
export function MenuTrigger({ asChild, onPointerDown, onClick, onKeyDown, ...props }: TriggerProps) {
  const { isOpen, setOpen, id, openedByKey } = useMenuState()
  const nextOpen = useRef<boolean>(undefined)
  const Button = asChild ? Slot.Root : 'button'

  function handlePointerDown(event: PointerEvent<HTMLButtonElement>) {
    onPointerDown?.(event)
    const isTouch = event.pointerType === 'touch'
    openedByKey.current = false
    // Ignore a disabled button. It receives no click, but it does receive `pointerdown`.
    if (event.currentTarget.disabled || (!isTouch && (event.button !== 0 || event.ctrlKey))) return
    nextOpen.current = !isOpen
    // Stop the browser from focusing the button, or the open menu would lose the focus.
    if (isTouch || !isOpen) event.preventDefault()
    if (!isTouch) setOpen(!isOpen)
  }

  function handleKeyDown(event: KeyboardEvent<HTMLButtonElement>) {
    onKeyDown?.(event)
    if (!['Enter', ' ', 'ArrowDown'].includes(event.key)) return
    event.preventDefault()
    openedByKey.current = true
    setOpen(event.key === 'ArrowDown' || !isOpen)
  }

  return (
    <Button
      type="button"
      id={id}
      aria-haspopup="menu"
      aria-expanded={isOpen}
      aria-controls={isOpen ? `${id}menu` : undefined}
      {...props}
      onPointerDown={handlePointerDown}
      onKeyDown={handleKeyDown}
      onClick={(click) => {
        onClick?.(click)
        // Voice control and some screen readers click without a pointer event, so `nextOpen` may be undefined.
        setOpen(nextOpen.current ?? !isOpen)
        nextOpen.current = undefined
      }}
    />
  )
}

/**
 * The library expects a trigger button inside its own menu component. This component renders nothing and gives the
 * library the button of `MenuTrigger`.
 */
function TriggerProxy({ ref }: { ref?: Ref<HTMLElement | null> }) {
  const { id } = useMenuState()
  useImperativeHandle<HTMLElement | null, HTMLElement | null>(ref, () => document.getElementById(id))
  return null
}

export const MenuRadioGroup = DropdownMenu.RadioGroup

/**
 * The pop-up with the items. It is not mounted before the menu first opens, because every mounted menu listens to each
 * key press on the page, and a sidebar has dozens of menus. A click outside closes the menu and also does its normal
 * work.
 */
export function MenuContent({
  className,
  onFocus,
  onCloseAutoFocus,
  ...props
}: ComponentProps<typeof DropdownMenu.Content>) {
  const { isOpen, setOpen, id, openedByKey } = useMenuState()
  const [wasOpened, setWasOpened] = useState(isOpen)
  if (isOpen && !wasOpened) setWasOpened(true)
  if (!wasOpened) return null

  function handleFocus(event: FocusEvent<HTMLDivElement>) {
    onFocus?.(event)
    const focusFirstItem = openedByKey.current && event.target === event.currentTarget
    openedByKey.current = false
    if (focusFirstItem) event.currentTarget.querySelector<HTMLElement>('[role^=menuitem]:not([data-disabled])')?.focus()
  }

  function handleClose(event: Event) {
    onCloseAutoFocus?.(event)
    const button = document.getElementById(id)
    if (!button || event.defaultPrevented || document.activeElement !== document.body) return
    const focusTarget = findVisibleFocusTarget(button)
    if (focusTarget !== button) focusTarget.focus()
  }

  return (
    <DropdownMenu.Root modal={false} open={isOpen} onOpenChange={setOpen}>
      <DropdownMenu.Trigger asChild>
        <TriggerProxy />
      </DropdownMenu.Trigger>
      <DropdownMenu.Portal>
        <DropdownMenu.Content
          id={`${id}menu`}
          aria-labelledby={id}
          align="end"
          sideOffset={6}
          collisionPadding={12}
          {...SCROLLABLE_OVER_DIALOGS}
          className={classNames(
            POPUP_CLASS,
            'max-h-(--radix-dropdown-menu-content-available-height) min-w-48 max-w-[calc(100vw-24px)] overflow-y-auto p-1.5',
            className,
          )}
          {...props}
          onFocus={handleFocus}
          onCloseAutoFocus={handleClose}
        />
      </DropdownMenu.Portal>
    </DropdownMenu.Root>
  )
}

type ItemProps = ComponentProps<typeof DropdownMenu.Item> & { danger?: boolean }

export function MenuItem({ danger, className, ...props }: ItemProps) {
  const colors = danger ? 'text-bad data-highlighted:bg-bad-soft' : '[&>svg]:text-muted'
  return <DropdownMenu.Item className={classNames(ITEM_CLASS, colors, className)} {...props} />
}

function SelectedIcon() {
  return (
    <span className="ml-auto size-4 shrink-0 text-accent">
      <DropdownMenu.ItemIndicator>
        <CheckIcon />
      </DropdownMenu.ItemIndicator>
    </span>
  )
}

export function MenuCheckboxItem({ className, children, ...props }: ComponentProps<typeof DropdownMenu.CheckboxItem>) {
  return (
    <DropdownMenu.CheckboxItem className={classNames(ITEM_CLASS, className)} {...props}>
      {children}
      <SelectedIcon />
    </DropdownMenu.CheckboxItem>
  )
}

export function MenuRadioItem({ className, children, ...props }: ComponentProps<typeof DropdownMenu.RadioItem>) {
  return (
    <DropdownMenu.RadioItem className={classNames(ITEM_CLASS, className)} {...props}>
      {children}
      <SelectedIcon />
    </DropdownMenu.RadioItem>
  )
}

export function MenuLabel({ className, ...props }: ComponentProps<typeof DropdownMenu.Label>) {
  const classes = 'px-2.5 pt-2 pb-1 font-semibold text-caption text-muted'
  return <DropdownMenu.Label className={classNames(classes, className)} {...props} />
}

export function MenuSeparator() {
  return <DropdownMenu.Separator className="-mx-1.5 my-1.5 h-px bg-line" />
}
