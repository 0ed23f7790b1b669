import type { CSSProperties } from 'react'
import type { CellStyle } from '#core/api/fileRecords.ts'
import { SHEET_GRID_COLOR } from '../files/sheetGrid.ts'

const PIXELS_PER_POINT = 1.2

const toHexColor = (digits?: string) => (digits ? `#${digits}` : undefined)
const toBorder = (color?: string) => color && `1px solid ${color}`

export function cellStyle(
  style: CellStyle | undefined,
  isNumber: boolean | undefined,
  gridlines: boolean,
): CSSProperties {
  const { b, i, u, c, bg, sz, h, v, w, br, bb, bl, bt } = style ?? {}
  const grid = gridlines ? SHEET_GRID_COLOR : undefined
  return {
    fontWeight: b ? 700 : undefined,
    fontStyle: i ? 'italic' : undefined,
    textDecoration: u ? 'underline' : undefined,
    color: toHexColor(c),
    backgroundColor: toHexColor(bg),
    fontSize: sz && Math.round(sz * PIXELS_PER_POINT),
    textAlign: h ?? (isNumber ? 'right' : 'left'),
    verticalAlign: v ?? 'bottom',
    whiteSpace: w ? 'pre-wrap' : 'nowrap',
    borderRight: toBorder(toHexColor(br) ?? grid),
    borderBottom: toBorder(toHexColor(bb) ?? grid),
    borderLeft: toBorder(toHexColor(bl)),
    borderTop: toBorder(toHexColor(bt)),
  }
}
