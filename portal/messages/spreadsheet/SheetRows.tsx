import { memo } from 'react'
import type { CellStyle } from '#core/api/fileRecords.ts'
import { SHEET_HEADER_HEIGHT } from '../files/sheetGrid.ts'
import { cellStyle } from './cellStyle.ts'
import { cellsOfRows, type SheetLayout } from './sheetLayout.ts'

/** The stacking order (`z-index`) of frozen and scrolling parts. */
export const LAYER = { rowNumber: 1, frozenColumn: 2, frozenRow: 3, frozenBothWays: 4, corner: 5 }

type Props = {
  layout: SheetLayout
  styles: CellStyle[]
  gridlines: boolean
  frozenColumns: number
  first: number
  last: number
}

export const SheetRows = memo(function SheetRows({ layout, styles, gridlines, frozenColumns, first, last }: Props) {
  return cellsOfRows(layout, first, last).map(({ number, cells }) => {
    const top = number <= layout.frozenRows ? SHEET_HEADER_HEIGHT + layout.topOf(number) : undefined
    return (
      <tr key={number} aria-rowindex={number + 1} style={{ height: layout.heightOf(number) }}>
        <th scope="row" style={{ top, left: 0, zIndex: top ? LAYER.frozenBothWays : LAYER.rowNumber }}>
          {number}
        </th>
        {cells.map(({ column, lastColumn, cell, height, ...spans }) => {
          const style = styles[cell?.s ?? -1]
          // A merged cell that begins in a frozen column and ends in a scrolling column must scroll.
          const left = lastColumn < frozenColumns ? column.left : undefined
          const zIndex = top ? LAYER[left ? 'frozenBothWays' : 'frozenRow'] : left && LAYER.frozenColumn
          const positionedStyle = { ...cellStyle(style, cell?.n, gridlines), top, left, zIndex }
          return (
            <td key={column.index} {...spans} data-frozen={zIndex && ''} style={positionedStyle}>
              {/* Limit the height. If a row grew with its text, all rows below would have the wrong position. */}
              <div
                title={cell?.t}
                data-number={cell?.n || undefined}
                style={{ maxHeight: height - (style?.bt ? 2 : 1) }}
              >
                {cell?.t}
              </div>
            </td>
          )
        })}
      </tr>
    )
  })
})
