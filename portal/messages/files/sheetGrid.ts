// The sizes and colors of a spreadsheet. They imitate a spreadsheet program, and are the same in every theme.
export const SHEET_ROW_HEIGHT = 20
export const SHEET_HEADER_HEIGHT = 22
export const SHEET_ROWNUM_WIDTH = 44
export const SHEET_GRID_COLOR = '#d4d4d4'
export const SHEET_HEADER_FILL = '#f3f3f3'
export const SHEET_TAB_ACCENT = '#217346'

/** Returns the letters of a column: A for 0, Z for 25, AA for 26. */
export function columnLetters(index: number): string {
  const letter = String.fromCharCode(65 + (index % 26))
  return index < 26 ? letter : columnLetters(Math.floor(index / 26) - 1) + letter
}
