/*
 * Lays out icons with their names in a grid and returns the sheet as SVG text. Both kinds of sheet
 * only prepare a list of cells; the position of a cell follows from its index alone.
 */
import { createSvg } from './rasterizer.ts'

export type Shapes = Array<[name: string, markup: string]>
type Cell = { label: string; shape: string; size: number }

export const STROKE =
  'fill="none" stroke="currentColor" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"'

const COLUMNS = 10
const CELL = { width: 124, height: 96 }
const MARGIN = 24
const HEADING = 64
const SIZES = [12, 16, 20, 24, 32, 48]

function renderCell({ label, shape, size }: Cell, index: number): string {
  // `x` and `y` are the center of the icon. Index 10 is the first cell of the second row: x = 24 +
  // 124 × 0.5 = 86 and y = 64 + 96 + 36 = 196.
  const x = MARGIN + CELL.width * ((index % COLUMNS) + 0.5)
  const y = HEADING + CELL.height * Math.floor(index / COLUMNS) + 36
  // Shapes are drawn in a 24-unit box, so size 48 gives scale 2. The unary plus drops trailing
  // zeros.
  const transform = `translate(${x - size / 2} ${y - size / 2}) scale(${+(size / 24).toFixed(4)})`
  return `<g transform="${transform}" ${STROKE}>${shape}</g><text x="${x}" y="${y + 42}">${label}</text>`
}

function renderSheet(title: string, cells: Cell[]): string {
  const width = 2 * MARGIN + COLUMNS * CELL.width
  const height = HEADING + MARGIN + Math.ceil(cells.length / COLUMNS) * CELL.height
  const lines = [
    `<rect width="${width}" height="${height}" fill="#fff"/>`,
    `<text x="${2 * MARGIN}" y="44" font-size="18" font-weight="700" fill="#0f0f12">BRIVOK AI · ${title}</text>`,
    '<g color="#2a187c" fill="#6f7380" font-size="12" text-anchor="middle">',
    ...cells.map(renderCell),
    '</g>',
  ]
  return createSvg(`0 0 ${width} ${height}`, lines.join('\n'), 'font-family="Manrope, system-ui, sans-serif"')
}

export const renderOverviewSheet = (title: string, shapes: Shapes) =>
  renderSheet(
    title,
    shapes.map(([label, shape]) => ({ label, shape, size: 32 })),
  )

/** Shows the first icons, with one row for each size. */
export const renderSizesSheet = (title: string, shapes: Shapes) =>
  renderSheet(
    title,
    SIZES.flatMap((size) =>
      shapes.slice(0, COLUMNS).map(([name, shape]) => ({ label: `${name} · ${size}`, shape, size })),
    ),
  )
