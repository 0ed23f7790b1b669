import { Popover } from 'radix-ui'
import type { ComponentProps, RefObject } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { NO_AUTO_FOCUS, POPUP_CLASS, SCROLLABLE_OVER_DIALOGS } from '../dialogs/popup.ts'

type Props = ComponentProps<typeof Popover.Content> & {
  /** The field that the pop-up is attached to. A click on it does not close the pop-up. */
  anchor: RefObject<HTMLElement | null>
  /** `byKeyboard` is false if the user has clicked outside the pop-up. The click has then already moved the focus. */
  onClose: (byKeyboard: boolean) => void
}

/** Holds the options of a select or the calendar of a date field. Opens above the field if there is more room. */
export function FieldPopup({ anchor, onClose, className, ...props }: Props) {
  const containsTarget = (element: Element | null | undefined, { target }: Event) =>
    target instanceof Node && element?.contains(target)
  return (
    <Popover.Root open>
      <Popover.Anchor virtualRef={anchor as RefObject<HTMLElement>} />
      <Popover.Portal>
        <Popover.Content
          align="start"
          sideOffset={6}
          collisionPadding={12}
          {...NO_AUTO_FOCUS}
          onEscapeKeyDown={() => onClose(true)}
          onPointerDownOutside={(event) => containsTarget(anchor.current, event) || onClose(false)}
          // While a pop-up is open, the dialog around it does not keep the focus inside. So close the pop-up when the
          // focus leaves the dialog.
          onFocusOutside={(event) =>
            containsTarget(anchor.current?.closest('[role=dialog]') ?? document.body, event) || onClose(true)
          }
          className={classNames(POPUP_CLASS, 'max-h-(--radix-popover-content-available-height)', className)}
          {...SCROLLABLE_OVER_DIALOGS}
          {...props}
        />
      </Popover.Portal>
    </Popover.Root>
  )
}
