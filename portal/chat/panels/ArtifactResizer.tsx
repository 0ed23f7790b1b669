import { type KeyboardEvent, type PointerEvent, useEffect, useState } from 'react'
import { ARTIFACT_WIDTHS, setArtifactPanelWidth, useArtifactPanelWidth } from '#conversations/panels.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'

const WINDOW_SHARE = 0.62
const KEY_STEPS: Record<string, number> = { ArrowLeft: 24, ArrowRight: -24 }

const resize = (pixels: number) => setArtifactPanelWidth(Math.min(pixels, Math.floor(innerWidth * WINDOW_SHARE)))

/** Less than the stored width where the chat needs the room. */
const drawnWidth = (edge: HTMLElement) => edge.parentElement?.offsetWidth ?? 0

/** The panel's left edge, as a direct child of the panel. */
export function ArtifactResizer() {
  const t = useTexts(filesTexts)
  const width = useArtifactPanelWidth()
  const [drag, setDrag] = useState<{ x: number; width: number }>()

  useEffect(() => {
    if (!drag) return
    const wholePage = ['cursor-col-resize', 'select-none']
    document.body.classList.add(...wholePage)
    return () => document.body.classList.remove(...wholePage)
  }, [drag])

  function begin({ button, clientX, pointerId, currentTarget }: PointerEvent<HTMLElement>) {
    if (button !== 0) return
    currentTarget.setPointerCapture(pointerId)
    setDrag({ x: clientX, width: drawnWidth(currentTarget) })
  }

  function step({ key, currentTarget }: KeyboardEvent<HTMLElement>) {
    const pixels = KEY_STEPS[key]
    if (pixels) resize(drawnWidth(currentTarget) + pixels)
  }

  return (
    <hr
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={t('files.resize')}
      aria-valuenow={width}
      aria-valuemin={ARTIFACT_WIDTHS.min}
      aria-valuemax={ARTIFACT_WIDTHS.max}
      title={t('files.resize_hint')}
      onPointerDown={begin}
      onPointerMove={({ clientX }) => drag && resize(drag.width + drag.x - clientX)}
      onLostPointerCapture={() => setDrag(undefined)}
      onDoubleClick={() => setArtifactPanelWidth(ARTIFACT_WIDTHS.initial)}
      onKeyDown={step}
      className="absolute top-4 bottom-0 -left-1 z-10 h-auto w-2 cursor-col-resize touch-none border-0 bg-clip-content px-0.75 outline-none transition-colors hover:bg-accent focus-visible:bg-accent active:bg-accent max-lg:hidden"
    />
  )
}
