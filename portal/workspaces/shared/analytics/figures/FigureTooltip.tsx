import { type ComponentProps, type MouseEvent, useState } from 'react'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'

/** A tooltip that carries a figure, and so must also open for a keyboard and for a finger. */
export function FigureTooltip({ tip, children, ...look }: { tip: string } & ComponentProps<'button'>) {
  const [open, setOpen] = useState(false)

  function show(event: MouseEvent) {
    // Left alone, the click would close the tooltip, and open the row round it.
    event.preventDefault()
    event.stopPropagation()
    setOpen(true)
  }

  return (
    <TooltipHint label={tip} side="top" open={open} onOpenChange={setOpen}>
      <button type="button" aria-label={children ? undefined : tip} onClick={show} {...look}>
        {children}
      </button>
    </TooltipHint>
  )
}
