import { clamp } from '#base/values.ts'

const TILE_COUNT = 9
const IDEAL_CELL_SIZE = 172
const MIN_CONTAINER_SIZE = 60
const CELL_OPACITIES = [0.1, 0.13, 0.16, 0.19, 0.22]

/**
 * A grid of cells, some of which have a tile. `cell` is the size of a cell in pixels. `positions` has the index of each
 * tile's cell.
 */
export type TileLayout = { columns: number; rows: number; cell: number; positions: number[] }

const indexesUpTo = (count: number) => Array.from({ length: count }, (_, index) => index)
const randomIndex = (length: number) => Math.floor(Math.random() * length)

export const cellIndexes = ({ columns, rows }: TileLayout) => indexesUpTo(columns * rows)

/**
 * Keeps the tiles in their previous cells if possible, and otherwise chooses random cells. About a third of the cells
 * stays free, so that tiles can move.
 */
function arrangeTiles(columns: number, rows: number, cell: number, previous: number[]): TileLayout {
  const cells = columns * rows
  const tileCount = clamp(cells - Math.max(3, Math.floor(cells * 0.35)), 1, TILE_COUNT)
  const fits = previous.length === tileCount && previous.every((position) => position < cells)
  const free = indexesUpTo(cells)
  const positions = fits ? previous : indexesUpTo(tileCount).flatMap(() => free.splice(randomIndex(free.length), 1))
  return { columns, rows, cell, positions }
}

export const createTileLayout = () => arrangeTiles(4, 3, IDEAL_CELL_SIZE, [])

/** Fits the mosaic into its container. Returns the same object if the difference would not be visible. */
export function fitTilesToContainer(mosaic: TileLayout, width: number, height: number): TileLayout {
  if (width < MIN_CONTAINER_SIZE || height < MIN_CONTAINER_SIZE) return mosaic
  const columns = clamp(Math.round(width / IDEAL_CELL_SIZE), 3, 4)
  const cell = width / columns
  const rows = Math.max(2, Math.floor(height / cell))
  const same = columns === mosaic.columns && rows === mosaic.rows && Math.abs(cell - mosaic.cell) < 0.5
  return same ? mosaic : arrangeTiles(columns, rows, cell, mosaic.positions)
}

export function moveOneTile(mosaic: TileLayout): TileLayout {
  const { positions } = mosaic
  const free = cellIndexes(mosaic).filter((cell) => !positions.includes(cell))
  const target = free[randomIndex(free.length)]
  return target === undefined ? mosaic : { ...mosaic, positions: positions.with(randomIndex(positions.length), target) }
}

/** Returns the opacity of an empty cell. It varies between cells, but not between visits. */
export function mosaicCellTone(index: number, columns: number) {
  const [column, row] = [index % columns, Math.floor(index / columns)]
  return CELL_OPACITIES[(3 * column + 7 * row + ((column + row) % 2)) % CELL_OPACITIES.length]
}
