import { Popover } from 'radix-ui'
import type { ComponentProps, RefObject } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { FLOATING_BOX, LEAVES_FOCUS, SCROLLS_OVER_DIALOGS } from '../dialogs/floatingBox.ts'

type Props = ComponentProps<typeof Popover.Content> & {
  /** The field: the pop-up hangs from it, and a press on it does not count as outside. */
  anchor: RefObject<HTMLElement | null>
  /** `byKeyboard` is false for a press elsewhere, which takes the focus with it. */
  onClose: (byKeyboard: boolean) => void
}

/** The list of a select or the calendar of a date field: below the field, or above it when there is more room. */
export function FieldPopup({ anchor, onClose, className, ...props }: Props) {
  const holds = (box: Element | null | undefined, { target }: Event) => target instanceof Node && box?.contains(target)
  return (
    <Popover.Root open>
      <Popover.Anchor virtualRef={anchor as RefObject<HTMLElement>} />
      <Popover.Portal>
        <Popover.Content
          align="start"
          sideOffset={6}
          collisionPadding={12}
          {...LEAVES_FOCUS}
          onEscapeKeyDown={() => onClose(true)}
          onPointerDownOutside={(event) => holds(anchor.current, event) || onClose(false)}
          // A dialog's hold on the focus rests while a pop-up is open, so the pop-up keeps that border for it.
          onFocusOutside={(event) =>
            holds(anchor.current?.closest('[role=dialog]') ?? document.body, event) || onClose(true)
          }
          className={classNames(FLOATING_BOX, 'max-h-(--radix-popover-content-available-height)', className)}
          {...SCROLLS_OVER_DIALOGS}
          {...props}
        />
      </Popover.Portal>
    </Popover.Root>
  )
}
