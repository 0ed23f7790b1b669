import { useMemo, useState } from 'react'
import { useElementSize } from '#base/useElementSize.ts'
import type { CellStyle, SheetData } from '#core/api/fileRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { columnLetters, SHEET_HEADER_HEIGHT, SHEET_ROWNUM_WIDTH } from '../files/sheetGrid.ts'
import { LAYER, SheetRows } from './SheetRows.tsx'
import { layOutSheet, visibleRows } from './sheetLayout.ts'

/**
 * The largest share of the width that frozen columns may take up. Wider ones are not frozen, since they would cover the
 * other columns.
 */
const MAX_FROZEN_SHARE = 0.7

/** If a sheet has more cells, only its visible rows are rendered. Otherwise the page would freeze for seconds. */
const MAX_RENDERED_CELLS = 25_000

const renderSpacerRow = (height: number) => height > 0 && <tr style={{ height }} />

type Props = { sheet: SheetData; styles: CellStyle[]; compact: boolean; label: string }

/**
 * Renders the rows of a sheet. If the sheet is very large, only the visible rows are rendered, and two empty rows take
 * up the height of the rows above and below them.
 */
export function SheetGrid({ sheet, styles, compact, label }: Props) {
  const layout = useMemo(() => layOutSheet(sheet, compact), [sheet, compact])
  const [ref, size] = useElementSize()
  const [scrollTop, setScrollTop] = useState(0)
  // Add 1 for the cell with the row number.
  const isLarge = layout.rowCount * (layout.columns.length + 1) > MAX_RENDERED_CELLS
  const { first, last, above, below } = isLarge
    ? visibleRows(layout, scrollTop, size.height)
    : visibleRows(layout, 0, Number.POSITIVE_INFINITY)

  const frozenInFile = sheet.congeladas?.columnas ?? 0
  const frozenWidth = layout.columns.find(({ index }) => index >= frozenInFile)?.left ?? layout.width
  const frozenColumns = frozenWidth > size.width * MAX_FROZEN_SHARE ? 0 : frozenInFile
  const rows = { layout, styles, frozenColumns, gridlines: sheet.cuadricula }

  return (
    <section
      ref={ref}
      aria-label={label}
      tabIndex={compact ? undefined : 0}
      onScroll={({ currentTarget }) => setScrollTop(currentTarget.scrollTop)}
      className={classNames(
        '-outline-offset-2 keeps-own-position',
        compact ? 'h-75 overflow-hidden' : 'max-h-[68vh] overflow-auto',
      )}
    >
      <table aria-rowcount={layout.rowCount + 1} style={{ width: layout.width }}>
        <colgroup>
          <col style={{ width: SHEET_ROWNUM_WIDTH }} />
          {layout.columns.map(({ index, width }) => (
            <col key={index} style={{ width }} />
          ))}
        </colgroup>
        <thead>
          <tr aria-rowindex={1} style={{ height: SHEET_HEADER_HEIGHT }}>
            <td style={{ top: 0, left: 0, zIndex: LAYER.corner }} />
            {layout.columns.map(({ index, left }) => {
              const position = index < frozenColumns ? { left, zIndex: LAYER.corner } : { zIndex: LAYER.frozenRow }
              return (
                <th key={index} scope="col" style={{ top: 0, ...position }}>
                  {columnLetters(index)}
                </th>
              )
            })}
          </tr>
        </thead>
        <tbody>
          <SheetRows {...rows} first={1} last={layout.frozenRows} />
          {renderSpacerRow(above)}
          <SheetRows {...rows} first={first} last={last} />
          {renderSpacerRow(below)}
        </tbody>
      </table>
    </section>
  )
}
