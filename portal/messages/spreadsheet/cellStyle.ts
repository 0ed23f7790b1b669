import type { CSSProperties } from 'react'
import type { CellStyle } from '#core/api/fileRecords.ts'
import { SHEET_GRID_COLOR } from '../files/sheetGrid.ts'

const PIXELS_PER_POINT = 1.2

const toHexColor = (digits?: string) => (digits ? `#${digits}` : undefined)
const toBorderStyle = (color?: string) => color && `1px solid ${color}`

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
    borderRight: toBorderStyle(toHexColor(br) ?? grid),
    borderBottom: toBorderStyle(toHexColor(bb) ?? grid),
    borderLeft: toBorderStyle(toHexColor(bl)),
    borderTop: toBorderStyle(toHexColor(bt)),
  }
}
