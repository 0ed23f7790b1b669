import { DropdownMenu } from 'radix-ui'
import { type ComponentProps, createContext, use, useRef, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { FLOATING_BOX, SCROLLS_OVER_DIALOGS } from './floatingBox.ts'

const ENTRY =
  'flex min-h-8.5 cursor-pointer select-none items-center gap-2.5 rounded-compact px-2.5 py-1.5 text-compact outline-none pointer-coarse:min-h-11 data-disabled:cursor-not-allowed data-highlighted:bg-hover data-disabled:opacity-50'

const Opening = createContext({ isOpen: false, setOpen: (_open: boolean) => {} })

/** Not modal: the page behind stays readable, and one click outside both closes the menu and does its own work. */
export function Menu({ open, onOpenChange, ...props }: Omit<ComponentProps<typeof DropdownMenu.Root>, 'defaultOpen'>) {
  const [ownOpen, setOwnOpen] = useState(false)
  const isOpen = open ?? ownOpen
  function setOpen(next: boolean) {
    setOwnOpen(next)
    if (next !== isOpen) onOpenChange?.(next)
  }
  return (
    <Opening value={{ isOpen, setOpen }}>
      <DropdownMenu.Root modal={false} open={isOpen} onOpenChange={setOpen} {...props} />
    </Opening>
  )
}

/** A mouse opens the menu as it presses. A finger must end its tap first: it may have come to scroll. */
export function MenuTrigger({ onPointerDown, onClick, ...props }: ComponentProps<typeof DropdownMenu.Trigger>) {
  const { isOpen, setOpen } = use(Opening)
  const tap = useRef<{ opens: boolean }>(undefined)
  return (
    <DropdownMenu.Trigger
      {...props}
      onPointerDown={(press) => {
        onPointerDown?.(press)
        tap.current = press.pointerType === 'touch' ? { opens: !isOpen } : undefined
        if (tap.current) press.preventDefault()
      }}
      onClick={(click) => {
        onClick?.(click)
        if (tap.current) setOpen(tap.current.opens)
        tap.current = undefined
      }}
    />
  )
}

export const MenuRadioGroup = DropdownMenu.RadioGroup

export function MenuContent({ className, ...props }: ComponentProps<typeof DropdownMenu.Content>) {
  return (
    <DropdownMenu.Portal>
      <DropdownMenu.Content
        align="end"
        sideOffset={6}
        collisionPadding={12}
        {...SCROLLS_OVER_DIALOGS}
        className={classNames(
          FLOATING_BOX,
          'max-h-(--radix-dropdown-menu-content-available-height) min-w-48 max-w-[calc(100vw-24px)] overflow-y-auto p-1.5',
          className,
        )}
        {...props}
      />
    </DropdownMenu.Portal>
  )
}

type ItemProps = ComponentProps<typeof DropdownMenu.Item> & { danger?: boolean }

export function MenuItem({ danger, className, ...props }: ItemProps) {
  const colours = danger ? 'text-bad data-highlighted:bg-bad-soft' : '[&>svg]:text-muted'
  return <DropdownMenu.Item className={classNames(ENTRY, colours, className)} {...props} />
}

function ChosenMark() {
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
    <DropdownMenu.CheckboxItem className={classNames(ENTRY, className)} {...props}>
      {children}
      <ChosenMark />
    </DropdownMenu.CheckboxItem>
  )
}

export function MenuRadioItem({ className, children, ...props }: ComponentProps<typeof DropdownMenu.RadioItem>) {
  return (
    <DropdownMenu.RadioItem className={classNames(ENTRY, className)} {...props}>
      {children}
      <ChosenMark />
    </DropdownMenu.RadioItem>
  )
}

export function MenuLabel({ className, ...props }: ComponentProps<typeof DropdownMenu.Label>) {
  const look = 'px-2.5 pt-2 pb-1 font-semibold text-caption text-muted'
  return <DropdownMenu.Label className={classNames(look, className)} {...props} />
}

export function MenuSeparator() {
  return <DropdownMenu.Separator className="-mx-1.5 my-1.5 h-px bg-line" />
}
