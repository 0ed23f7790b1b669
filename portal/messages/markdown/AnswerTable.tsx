import { createContext, type KeyboardEvent, type PointerEvent, type ReactNode, use, useRef, useState } from 'react'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { MIN_COLUMN_WIDTH, useColumnWidths } from './columnWidths.ts'

const KEY_STEPS: Record<string, number> = { ArrowLeft: -16, ArrowRight: 16 }

const SetColumnWidthContext = createContext<(column: number, pixels: number) => void>(() => {})

export function AnswerTable({ headers, children }: { headers: string[]; children?: ReactNode }) {
  const t = useTexts(messageTexts)
  const [widths, setWidth] = useColumnWidths(headers)
  const resized = widths.some((width) => width > 0)
  // The minimum width of the table. Without it, a wide column would shrink the others until they disappear.
  const minWidth = headers.reduce((sum, _, column) => sum + (widths[column] || 2 * MIN_COLUMN_WIDTH), 0)
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll a wide table
    <section data-panel="table" aria-label={t('msg.table')} tabIndex={0}>
      <table style={resized ? { tableLayout: 'fixed', minWidth } : undefined}>
        {resized && (
          <colgroup>
            {widths.map((width, column) => (
              <col key={column} style={{ width: width || undefined }} />
            ))}
          </colgroup>
        )}
        <SetColumnWidthContext value={setWidth}>{children}</SetColumnWidthContext>
      </table>
    </section>
  )
}

export function HeaderCell({ align, children }: { align?: string; children?: ReactNode }) {
  const t = useTexts(messageTexts)
  const setWidth = use(SetColumnWidthContext)
  const cell = useRef<HTMLTableCellElement>(null)
  /** The difference between the cell's width and the pointer's position when dragging began. */
  const dragOffset = useRef(0)
  const [focused, setFocused] = useState(false)
  const [announcedWidth, setAnnouncedWidth] = useState(MIN_COLUMN_WIDTH)
  const measureWidth = () => cell.current?.getBoundingClientRect().width ?? 0

  function resize(pixels: number) {
    if (cell.current) setWidth(cell.current.cellIndex, pixels)
    setAnnouncedWidth(Math.max(MIN_COLUMN_WIDTH, Math.round(pixels)))
  }

  function startDrag(event: PointerEvent<HTMLElement>) {
    // Prevent the selection of text while dragging.
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
    dragOffset.current = measureWidth() - event.clientX
  }

  function continueDrag(event: PointerEvent<HTMLElement>) {
    if (event.currentTarget.hasPointerCapture(event.pointerId)) resize(dragOffset.current + event.clientX)
  }

  function resizeByKey(event: KeyboardEvent) {
    const change = KEY_STEPS[event.key]
    if (!change) return
    event.preventDefault()
    resize(measureWidth() + change)
  }

  return (
    <th ref={cell} scope="col" data-align={align}>
      {children}
      <hr
        tabIndex={0}
        aria-orientation="vertical"
        // Omit the label while the handle has no focus. Otherwise screen readers would read it aloud before each cell,
        // as a part of the column's name.
        aria-label={focused ? t('msg.resize_column') : undefined}
        aria-valuenow={announcedWidth}
        aria-valuemin={MIN_COLUMN_WIDTH}
        aria-valuemax={Math.max(announcedWidth, screen.width)}
        onFocus={() => {
          setFocused(true)
          setAnnouncedWidth(Math.round(measureWidth()))
        }}
        onBlur={() => setFocused(false)}
        onPointerDown={startDrag}
        onPointerMove={continueDrag}
        onKeyDown={resizeByKey}
      />
    </th>
  )
}
