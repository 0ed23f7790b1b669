import { type KeyboardEvent, type PointerEvent, useEffect, useState } from 'react'

type Props = {
  label: string
  hint: string
  width: number
  limits: { min: number; max: number; initial: number }
  /** The largest share of the window's width that the panel can take, from 0 to 1. */
  windowShare: number
  onResize: (pixels: number) => void
}

const KEY_STEPS: Record<string, number> = { ArrowLeft: 24, ArrowRight: -24 }

/** Returns the panel's actual width, which is smaller than the stored one if the chat needs the room. */
const measurePanelWidth = (edge: HTMLElement) => edge.parentElement?.offsetWidth ?? 0

/** The draggable left edge of a panel. Must be a direct child of the panel. */
export function PanelResizer({ label, hint, width, limits, windowShare, onResize }: Props) {
  const resize = (pixels: number) => onResize(Math.min(pixels, Math.floor(innerWidth * windowShare)))
  const [drag, setDrag] = useState<{ x: number; width: number }>()

  useEffect(() => {
    if (!drag) return
    const wholePage = ['cursor-col-resize', 'select-none']
    document.body.classList.add(...wholePage)
    return () => document.body.classList.remove(...wholePage)
  }, [drag])

  function startDrag({ button, clientX, pointerId, currentTarget }: PointerEvent<HTMLElement>) {
    if (button !== 0) return
    currentTarget.setPointerCapture(pointerId)
    setDrag({ x: clientX, width: measurePanelWidth(currentTarget) })
  }

  function resizeWithKeys({ key, currentTarget }: KeyboardEvent<HTMLElement>) {
    const pixels = KEY_STEPS[key]
    if (pixels) resize(measurePanelWidth(currentTarget) + pixels)
  }

  return (
    <hr
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={label}
      aria-valuenow={width}
      aria-valuemin={limits.min}
      aria-valuemax={limits.max}
      title={hint}
      onPointerDown={startDrag}
      onPointerMove={({ clientX }) => drag && resize(drag.width + drag.x - clientX)}
      onLostPointerCapture={() => setDrag(undefined)}
      onDoubleClick={() => onResize(limits.initial)}
      onKeyDown={resizeWithKeys}
      className="absolute top-4 bottom-0 -left-1 z-30 h-auto w-2 cursor-col-resize touch-none border-0 bg-clip-content px-0.75 outline-none transition-colors hover:bg-accent focus-visible:bg-accent active:bg-accent max-lg:hidden"
    />
  )
}
