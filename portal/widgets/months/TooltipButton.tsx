import { Tooltip } from 'radix-ui'
import { type ReactNode, useEffect, useId, useRef, useState } from 'react'

const DELAY_MS = 140
const SWEEP_MS = 200

/** The last tooltip. Only one shows at a time, and moving from one button to the next needs no new delay. */
const latest: { hide?: () => void; hiddenAt: number } = { hiddenAt: Number.NEGATIVE_INFINITY }

function useTooltip() {
  const [open, setOpen] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function show() {
    latest.hide?.()
    latest.hide = () => setOpen(false)
    setOpen(true)
  }
  function hide() {
    clearTimeout(timer.current)
    if (open) latest.hiddenAt = performance.now()
    setOpen(false)
  }
  function showSoon() {
    if (performance.now() - latest.hiddenAt < SWEEP_MS) show()
    else timer.current = window.setTimeout(show, DELAY_MS)
  }
  return { open, show, hide, showSoon }
}

const HINT = 'max-w-72 rounded-compact bg-ink px-2.5 py-1.5 text-caption text-surface'
const CARD = 'w-75 max-w-[calc(100vw-24px)] rounded-card bg-surface p-3.5 text-ink shadow-float'

type Props = {
  label: string
  /** A card with details. Without it, the tooltip shows the label. */
  tip?: ReactNode
  /** Without it, the button only has a tooltip, which a tap shows too. */
  onClick?: () => void
  className?: string
  children: ReactNode
}

export function TooltipButton({ label, tip, onClick, className, children }: Props) {
  const { open, show, hide, showSoon } = useTooltip()
  const tipId = useId()
  return (
    <span className="relative inline-flex min-w-0 max-w-full">
      <button
        type="button"
        aria-label={label}
        aria-disabled={!onClick}
        aria-describedby={open && tip ? tipId : undefined}
        data-peeking={open || undefined}
        onPointerEnter={({ pointerType }) => pointerType !== 'touch' && showSoon()}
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
                className={`pointer-events-none z-tooltip animate-fade-in ${tip ? CARD : HINT}`}
              >
                {tip ?? label}
              </Tooltip.Content>
            </Tooltip.Portal>
          </Tooltip.Root>
        </Tooltip.Provider>
      )}
    </span>
  )
}
