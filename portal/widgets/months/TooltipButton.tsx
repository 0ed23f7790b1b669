import { Tooltip } from 'radix-ui'
import { type ReactNode, useEffect, useId, useRef, useState } from 'react'

const DELAY_MS = 140
const NO_DELAY_WITHIN_MS = 200

/**
 * The tooltip that was shown last. The next tooltip hides it. If the next tooltip follows at once, it shows without a
 * delay.
 */
const lastTooltip: { hide?: () => void; hiddenAt: number } = { hiddenAt: Number.NEGATIVE_INFINITY }

function useTooltip() {
  const [open, setOpen] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function show() {
    lastTooltip.hide?.()
    lastTooltip.hide = () => setOpen(false)
    setOpen(true)
  }
  function hide() {
    clearTimeout(timer.current)
    if (open) lastTooltip.hiddenAt = performance.now()
    setOpen(false)
  }
  function showAfterDelay() {
    if (performance.now() - lastTooltip.hiddenAt < NO_DELAY_WITHIN_MS) show()
    else timer.current = window.setTimeout(show, DELAY_MS)
  }
  return { open, show, hide, showAfterDelay }
}

const HINT = 'max-w-72 rounded-compact bg-ink px-2.5 py-1.5 text-caption text-surface'
const CARD = 'w-75 max-w-[calc(100vw-24px)] rounded-card bg-surface p-3.5 text-ink shadow-float'

type Props = {
  label: string
  /** The content of the tooltip. By default, the label. */
  details?: ReactNode
  /** By default, a click or tap shows the tooltip. */
  onClick?: () => void
  className?: string
  children: ReactNode
}

/** A button that shows a tooltip on hover and focus. */
export function TooltipButton({ label, details, onClick, className, children }: Props) {
  const { open, show, hide, showAfterDelay } = useTooltip()
  const tipId = useId()
  return (
    <span className="relative inline-flex min-w-0 max-w-full">
      <button
        type="button"
        aria-label={label}
        aria-disabled={!onClick}
        aria-describedby={open && details ? tipId : undefined}
        data-peeking={open || undefined}
        onPointerEnter={({ pointerType }) => pointerType !== 'touch' && showAfterDelay()}
        onPointerLeave={({ pointerType }) => pointerType !== 'touch' && hide()}
        onFocus={({ target }) => target.matches(':focus-visible') && show()}
        onBlur={hide}
        onClick={() => {
          if (!onClick) return show()
          hide()
          onClick()
        }}
        className={`aria-disabled:cursor-default ${className}`}
      >
        {children}
      </button>
      {open && (
        <Tooltip.Provider disableHoverableContent>
          <Tooltip.Root open>
            <Tooltip.Trigger asChild>
              <span className="pointer-events-none absolute inset-0" />
            </Tooltip.Trigger>
            <Tooltip.Portal>
              <Tooltip.Content
                id={tipId}
                sideOffset={8}
                collisionPadding={16}
                onEscapeKeyDown={hide}
                onPointerDownOutside={hide}
                className={`pointer-events-none z-tooltip animate-fade-in ${details ? CARD : HINT}`}
              >
                {details ?? label}
              </Tooltip.Content>
            </Tooltip.Portal>
          </Tooltip.Root>
        </Tooltip.Provider>
      )}
    </span>
  )
}
