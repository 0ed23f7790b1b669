/*
 * Checks the rows that a procedure returns, first on their own and then against a validated
 * design. The first step accepts only an array of flat objects and returns that same array, so the
 * second can read cells without checking their shape again. Failed checks go through reject, and
 * no cell is converted or repaired.
 */
import type { DesignChannel, VisualizationDesign, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { reject, requireColumnName, requireObject } from './checks.ts'

export const channelsOfAllLayers = ({ layers }: VisualizationDesign): DesignChannel[] =>
  layers.flatMap(({ encoding }) => Object.values(encoding))

export function validateVisualizationRows(rows: unknown): VisualizationRow[] {
  if (!Array.isArray(rows)) reject('El procedimiento debe devolver {filas: [{columna: valor}]} para el gráfico.')
  for (const row of rows) {
    for (const [key, cell] of Object.entries(requireObject(row))) {
      requireColumnName(key)
      // Number.isFinite is false for booleans, nested values, undefined, NaN and infinities, so
      // these are rejected, while the text '12' passes here.
      if (cell !== null && typeof cell !== 'string' && !Number.isFinite(cell)) {
        reject('Cada celda debe ser texto, un número finito de la fuente o null.')
      }
    }
  }
  return rows
}

/** Throws if the rows lack a column of the design, or have unsuitable values in it. */
export function checkVisualizationColumns(design: VisualizationDesign, rows: VisualizationRow[]) {
  // Without rows no column could be found, so an empty source passes instead of failing on its
  // first column.
  if (!rows.length) return
  for (const { mark, encoding } of design.layers) {
    const field = mark === 'trail' && encoding.size?.field
    if (field && rows.some((row) => typeof row[field] === 'number' && row[field] < 0)) {
      reject(
        `La columna ${field} tiene valores negativos. Usá una medida no negativa para el grosor y representá los valores con signo en el eje.`,
      )
    }
  }
  // The facet is not part of a layer's encoding. As a nominal field it must exist, but it skips
  // the number check.
  const facet = design.facet ? [{ field: design.facet.field, type: 'nominal' }] : []
  for (const { field, type } of [...channelsOfAllLayers(design), ...facet]) {
    // One row with the key is enough, so other rows may leave the column out.
    if (!rows.some((row) => Object.hasOwn(row, field))) {
      reject(`La fuente no tiene la columna ${field}. Revisá el procedimiento antes de publicar.`)
    }
    // A single text cell rejects the column, but null and missing cells pass.
    if (type === 'quantitative' && rows.some((row) => typeof row[field] === 'string')) {
      reject(`La columna ${field} contiene valores que no son números.`)
    }
  }
}
