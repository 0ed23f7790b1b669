import { type ComponentProps, type MouseEvent, useState } from 'react'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'

/** A tooltip that contains a figure. Unlike a plain hint, it also opens on keyboard focus and on tap. */
export function FigureTooltip({ tip, children, ...button }: { tip: string } & ComponentProps<'button'>) {
  const [open, setOpen] = useState(false)

  function show(event: MouseEvent) {
    // Keep the click from closing the tooltip again and from opening the surrounding table row.
    event.preventDefault()
    event.stopPropagation()
    setOpen(true)
  }

  return (
    <TooltipHint label={tip} side="top" open={open} onOpenChange={setOpen}>
      <button type="button" aria-label={children ? undefined : tip} onClick={show} {...button}>
        {children}
      </button>
    </TooltipHint>
  )
}
