import { Tooltip } from 'radix-ui'
import type { FocusEvent, ReactElement, ReactNode } from 'react'

type Props = { label: ReactNode; side?: 'top' | 'right' | 'bottom' | 'left'; children: ReactElement } & Pick<
  Tooltip.TooltipProps,
  'open' | 'onOpenChange'
>

/**
 * Opens the tooltip on focus only for keyboard users. Otherwise it would open whenever a dialog closes, which returns
 * the focus to the button.
 */
function openTooltipOnlyForKeyboard(event: FocusEvent<HTMLElement>) {
  if (!event.currentTarget.matches(':focus-visible')) event.preventDefault()
}

export function TooltipHint({ label, side = 'right', children, ...openState }: Props) {
  return (
    <Tooltip.Root delayDuration={250} {...openState}>
      <Tooltip.Trigger asChild onFocus={openTooltipOnlyForKeyboard}>
        {children}
      </Tooltip.Trigger>
      <Tooltip.Portal>
        <Tooltip.Content
          side={side}
          sideOffset={10}
          collisionPadding={12}
          className="bk-tooltip z-tooltip max-w-72 animate-fade-in rounded-compact bg-ink px-2.5 py-1.5 text-caption text-surface"
        >
          {label}
        </Tooltip.Content>
      </Tooltip.Portal>
    </Tooltip.Root>
  )
}
