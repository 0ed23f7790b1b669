import { createContext, type KeyboardEvent, type PointerEvent, type ReactNode, use, useRef, useState } from 'react'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { MIN_COLUMN_WIDTH, useColumnWidths } from './columnWidths.ts'

const KEY_STEPS: Record<string, number> = { ArrowLeft: -16, ArrowRight: 16 }

const SetColumnWidth = createContext<(column: number, pixels: number) => void>(() => {})

export function AnswerTable({ headers, children }: { headers: string[]; children?: ReactNode }) {
  const t = useTexts(messageTexts)
  const [widths, setWidth] = useColumnWidths(headers)
  const resized = widths.some((width) => width > 0)
  // The minimum width of the table. Without it, one wide column would shrink the others to nothing.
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
        <SetColumnWidth value={setWidth}>{children}</SetColumnWidth>
      </table>
    </section>
  )
}

export function HeaderCell({ align, children }: { align?: string; children?: ReactNode }) {
  const t = useTexts(messageTexts)
  const setWidth = use(SetColumnWidth)
  const cell = useRef<HTMLTableCellElement>(null)
  /** The cell's width minus the pointer's position, when dragging began. */
  const grip = useRef(0)
  const [announced, setAnnounced] = useState(MIN_COLUMN_WIDTH)
  const width = () => cell.current?.getBoundingClientRect().width ?? 0

  function resize(pixels: number) {
    if (cell.current) setWidth(cell.current.cellIndex, pixels)
    setAnnounced(Math.max(MIN_COLUMN_WIDTH, Math.round(pixels)))
  }

  function startDrag(event: PointerEvent<HTMLElement>) {
    // Prevent the selection of text while dragging.
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
    grip.current = width() - event.clientX
  }

  function drag(event: PointerEvent<HTMLElement>) {
    if (event.currentTarget.hasPointerCapture(event.pointerId)) resize(grip.current + event.clientX)
  }

  function step(event: KeyboardEvent) {
    const change = KEY_STEPS[event.key]
    if (!change) return
    event.preventDefault()
    resize(width() + change)
  }

  return (
    <th ref={cell} scope="col" data-align={align}>
      {children}
      <hr
        tabIndex={0}
        aria-orientation="vertical"
        aria-label={t('msg.resize_column')}
        aria-valuenow={announced}
        aria-valuemin={MIN_COLUMN_WIDTH}
        aria-valuemax={Math.max(announced, screen.width)}
        onFocus={() => setAnnounced(Math.round(width()))}
        onPointerDown={startDrag}
        onPointerMove={drag}
        onKeyDown={step}
      />
    </th>
  )
}
